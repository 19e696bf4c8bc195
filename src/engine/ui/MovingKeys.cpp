/*
 * Maps a tap from a button's remembered rectangle to its present one.
 */
#include "engine/ui/MovingKeys.h"

#include "engine/World.h"

namespace veloria {

void MovingKeys::OnMoving(const std::vector<Object*>& keys) {
  before_.clear();
  for (Object* key : keys) {
    if (key->IsShown()) before_.emplace_back(*key, key->WorldRect());
  }
  shiftedAt = Time::SinceStart();
}

std::optional<Vec2> MovingKeys::Follow(Vec2 place) const {
  for (const auto& [key, was] : before_) {
    if (!was.Contains(place)) continue;
    if (!key || !key->IsShown()) return std::nullopt;
    // If the corner went from y 100 to 160, a tap at 110 becomes 170.
    return place + key->WorldRect().Corner() - was.Corner();
  }
  return place;
}

}  // namespace veloria
