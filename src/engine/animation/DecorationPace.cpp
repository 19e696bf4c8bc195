#include "engine/animation/DecorationPace.h"

#include "engine/World.h"
#include "engine/platform/Motion.h"

namespace veloria {

namespace {

constexpr double rest = 12;  // how many seconds after the last touch ornaments come to rest
double wokeAt = 0;

}  // namespace

void DecorationPace::Wake() { wokeAt = Time::SinceStart(); }

bool DecorationPace::IsAtRest() { return Motion::isReduced || Time::SinceStart() - wokeAt > rest; }

float DecorationPace::Step(bool isCalm) {
  if (Motion::isReduced) return 0;
  // A third of the frames would be too few where the game draws only 30 a second.
  constexpr float longFrame = 0.025f;
  const int pace = isCalm && Time::DeltaTime() < longFrame ? 3 : 2;
  return Time::Frame() % pace == 0 ? static_cast<float>(pace) * Time::DeltaTime() : 0;
}

}  // namespace veloria
