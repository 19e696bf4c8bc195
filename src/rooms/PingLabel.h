#pragma once

#include "engine/Component.h"

namespace veloria {

class Image;
class Text;

// Shows how good the link to the room's server is, wherever the label lies.
class PingLabel : public Component {
 public:
  Ref<Text> number;
  Ref<Image> bars;
  std::string unlinked = "DC";  // shown instead of the number when there is no link

  void SetPing(int milliseconds);

  void Awake() override;
  static void Describe(Type& type);

 private:
  int shown_ = -2;
};

}  // namespace veloria
