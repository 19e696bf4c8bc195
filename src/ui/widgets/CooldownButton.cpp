/*
 * Stores when the pause ends, and derives the button's state and its filling from that in each
 * Update.
 */
#include "ui/widgets/CooldownButton.h"

#include <cmath>

#include "engine/World.h"
#include "engine/ui/Button.h"

namespace veloria {

VELORIA_COMPONENT(CooldownButton)

void CooldownButton::DisableFor(double seconds) {
  seconds_ = seconds;
  endsAt_ = Time::SinceStart() + seconds;
}

void CooldownButton::Update() {
  const double left = endsAt_ - Time::SinceStart();
  GetObject().Get<Button>().interactable = left <= 0;
  // With 7 of 10 seconds left this gives 0.3. An infinite pause gives 0, because infinity divided
  // by infinity is no number.
  Set(left > 0 && std::isfinite(left) ? static_cast<float>(1 - left / seconds_) : 0);
}

}  // namespace veloria
