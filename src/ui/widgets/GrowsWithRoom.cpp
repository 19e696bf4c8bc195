#include "ui/widgets/GrowsWithRoom.h"

#include "engine/Describe.h"

namespace veloria {

VELORIA_COMPONENT(GrowsWithRoom)

void GrowsWithRoom::Describe(Type& type) { VELORIA_FIELDS(GrowsWithRoom, usual); }

void GrowsWithRoom::LateUpdate() {
  // The share of the additional height that the object uses to grow. The rest stays free, so that the object doesn't
  // become wider than the screen.
  constexpr float share = 0.6f;
  constexpr float largest = 1.5f;
  const float growth = GetObject().Parent()->Size().y / usual - 1;
  GetObject().SetLocalScale(std::clamp(1 + share * growth, 1.0f, largest));
}

}  // namespace veloria
