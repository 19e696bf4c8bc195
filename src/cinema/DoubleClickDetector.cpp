/*
 * Compares the time of each tap with that of the tap before, which starts far in the past so that
 * a first tap can't count as a second.
 */
#include "cinema/DoubleClickDetector.h"

#include "engine/Describe.h"
#include "engine/World.h"

namespace veloria {

VELORIA_COMPONENT(DoubleClickDetector)

void DoubleClickDetector::Describe(Type& type) {
  VELORIA_FIELDS(DoubleClickDetector, doubleClickTimeThreshold, onDoubleClick);
}

void DoubleClickDetector::OnTap(const PointerEvent&) {
  const double now = Time::SinceStart();
  // Every tap becomes the new reference: with the default threshold, taps at 0, 0.2 and 0.4
  // seconds raise the event twice.
  const bool isSecond = static_cast<float>(now - std::exchange(tappedAt_, now)) < doubleClickTimeThreshold;
  if (isSecond) onDoubleClick.Invoke();
}

}  // namespace veloria
