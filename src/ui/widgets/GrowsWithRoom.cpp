/*
 * Derives the object's scale from its parent's height in each LateUpdate; `usual` must not be 0.
 */
#include "ui/widgets/GrowsWithRoom.h"

#include "engine/Describe.h"

namespace veloria {

VELORIA_COMPONENT(GrowsWithRoom)

void GrowsWithRoom::Describe(Type& type) { VELORIA_FIELDS(GrowsWithRoom, usual, share, largest); }

void GrowsWithRoom::LateUpdate() {
  const float growth = GetObject().Parent()->Size().y / usual - 1;
  // With a usual height of 1000, a parent of 1200 gives 1 + 0.6 * 0.2 = 1.12.
  GetObject().SetLocalScale(std::clamp(1 + share * growth, 1.0f, largest));
}

}  // namespace veloria
