#include "ui/seats/TurnLight.h"

#include "engine/Describe.h"
#include "engine/animation/DecorationPace.h"
#include "engine/draw/Box.h"

namespace veloria {

VELORIA_COMPONENT(TurnLight)

void TurnLight::Describe(Type& type) { VELORIA_FIELDS(TurnLight, begins); }

void TurnLight::OnEnable() { StartRoutine(Run()); }

Routine TurnLight::Run() {
  constexpr float round = 1.6f, rest = 3.2f;
  BeadRing& ring = GetObject().Get<BeadRing>();
  const int steps = ring.count + BeadRing::tail;
  begins.Invoke();
  while (true) {
    // The light moves from bead to bead, and not smoothly, since every frame that shows a change costs computing time.
    for (ring.light = 0; ring.light < steps; ++ring.light) co_await Seconds(round / static_cast<float>(steps));
    ring.light = -1;
    co_await Seconds(rest);
    // A table that waits long for a card is still, so that the game rests.
    co_await Until([] { return !DecorationPace::IsAtRest(); });
    begins.Invoke();
  }
}

}  // namespace veloria
