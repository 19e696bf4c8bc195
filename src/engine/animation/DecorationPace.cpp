#include "engine/animation/DecorationPace.h"

#include "engine/World.h"

namespace veloria {

namespace {

constexpr double rest = 12;  // how many seconds after the last touch ornaments come to rest
double wokeAt = 0;

}  // namespace

void DecorationPace::Wake() { wokeAt = Time::SinceStart(); }

bool DecorationPace::IsAtRest() { return Time::SinceStart() - wokeAt > rest; }

float DecorationPace::Step() { return Time::Frame() % 2 == 0 ? 2 * Time::DeltaTime() : 0; }

}  // namespace veloria
