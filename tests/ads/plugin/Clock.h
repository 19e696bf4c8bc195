#pragma once

#include "engine/Component.h"

namespace veloria {

// The clock by which the game measures how long an advert network takes to answer.
class Clock : public Component {
 public:
  static void Describe(Type&) {}
};

}  // namespace veloria
