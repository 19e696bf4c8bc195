#pragma once

#include "engine/Component.h"

namespace veloria {

class Image;
class Text;

// A label that shows how good the connection to the room's server is.
class PingLabel : public Component {
 public:
  Ref<Text> number;
  Ref<Image> bars;
  std::string unlinked = "DC";  // the text that is shown instead of the ping when there is no connection

  void SetPing(int milliseconds);

  void Awake() override;
  static void Describe(Type& type);

 private:
  int shown_ = -2;
};

}  // namespace veloria
