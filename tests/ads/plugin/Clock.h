#pragma once

#include "engine/Component.h"

namespace veloria {

// The clock for time-outs.
class Clock : public Component {
 public:
  static void Describe(Type&) {}
};

}  // namespace veloria
