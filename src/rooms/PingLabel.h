#pragma once

#include "engine/Component.h"

namespace veloria {

class Image;
class Text;

// How good the link to the room's server is. Shows it wherever it lies.
class PingLabel : public Component {
 public:
  Ref<Text> number;
  Ref<Image> bars;
  std::string unlinked = "DC";  // in the place of the number

  void SetPing(int milliseconds);

  void Awake() override;
  static void Describe(Type& type);

 private:
  int shown_ = -2;
};

}  // namespace veloria
