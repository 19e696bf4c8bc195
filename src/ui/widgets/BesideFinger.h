#pragma once

#include "engine/Component.h"

namespace veloria {

// Protects against accidental taps in windows whose buttons pay for something or delete it. If such a button would
// appear under the player's finger when the window opens, the window's panel moves down. A second tap at the same point
// then hits no button.
class BesideFinger : public Component {
 public:
  std::vector<Ref<Object>> keys;

  void Place();
  static void Describe(Type& type);

 private:
  // How far the window's panel was moved down, so that no button for paying or deleting lies under the finger.
  float shift_ = 0;
};

}  // namespace veloria
