#pragma once

#include "engine/Component.h"

namespace veloria {

// Lies on the panel of a window whose keys pay or destroy something. When the window opens with one of them under the
// finger, the panel moves down, so that the finger is over what is to be read: whoever has tapped there may do so
// again, however slowly.
class BesideFinger : public Component {
 public:
  std::vector<Ref<Object>> keys;

  void Place();
  static void Describe(Type& type);

 private:
  float shift_ = 0;  // what the panel has been moved by
};

}  // namespace veloria
