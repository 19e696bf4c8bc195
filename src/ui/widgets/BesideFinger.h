#pragma once

#include "engine/Component.h"

namespace veloria {

// Lies on the panel of a window whose buttons pay for something or destroy it. When the window opens with one of these
// buttons under the player's finger, the panel moves down, so that the finger is over what is to be read: a player who
// taps there again, however slowly, doesn't press the button.
class BesideFinger : public Component {
 public:
  std::vector<Ref<Object>> keys;

  void Place();
  static void Describe(Type& type);

 private:
  float shift_ = 0;  // how far the panel has been moved
};

}  // namespace veloria
