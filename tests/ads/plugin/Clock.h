#pragma once

#include "engine/Component.h"

namespace veloria {

// What time-outs run on.
class Clock : public Component {
 public:
  static void Describe(Type&) {}
};

}  // namespace veloria
