#include "ui/widgets/GrowsWithRoom.h"

#include "engine/Describe.h"

namespace veloria {

VELORIA_COMPONENT(GrowsWithRoom)

void GrowsWithRoom::Describe(Type& type) { VELORIA_FIELDS(GrowsWithRoom, usual); }

void GrowsWithRoom::LateUpdate() {
  // On a high screen the object uses only this share of the additional height to grow. If it used all of it, it would
  // become wider than the screen.
  constexpr float share = 0.6f;
  constexpr float largest = 1.5f;
  const float growth = GetObject().Parent()->Size().y / usual - 1;
  GetObject().SetLocalScale(std::clamp(1 + share * growth, 1.0f, largest));
}

}  // namespace veloria
