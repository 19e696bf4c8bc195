#pragma once

#include "engine/Component.h"

namespace veloria {

// The clock that measures the time limits of advert networks.
class Clock : public Component {
 public:
  static void Describe(Type&) {}
};

}  // namespace veloria
