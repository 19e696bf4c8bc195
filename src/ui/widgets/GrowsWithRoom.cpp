#include "ui/widgets/GrowsWithRoom.h"

#include "engine/Describe.h"

namespace veloria {

VELORIA_COMPONENT(GrowsWithRoom)

void GrowsWithRoom::Describe(Type& type) { VELORIA_FIELDS(GrowsWithRoom, usual); }

void GrowsWithRoom::LateUpdate() {
  // How much of the additional height around it the object uses to grow; the rest stays free, so that its sides stay on
  // the screen.
  constexpr float share = 0.6f;
  constexpr float largest = 1.5f;
  const float growth = GetObject().Parent()->Size().y / usual - 1;
  GetObject().SetLocalScale(std::clamp(1 + share * growth, 1.0f, largest));
}

}  // namespace veloria
