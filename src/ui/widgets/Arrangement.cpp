#include "ui/widgets/Arrangement.h"

#include <algorithm>

#include "engine/Describe.h"
#include "engine/draw/Group.h"
#include "engine/ui/Mirror.h"

namespace veloria {

VELORIA_COMPONENT(Arrangement)

namespace {

// Mirrors a position on the page if the present language is written from left to right. The stored positions are those
// for Persian, which is written from right to left.
Vec2 Turned(const Object& thing, Vec2 place) {
  const Mirror* const mirror = thing.Find<Mirror>();
  return mirror && mirror->turnsPlace && !IsRightToLeft() ? Vec2{-place.x, place.y} : place;
}

}  // namespace

void Arrangement::Describe(Type& type) { VELORIA_FIELDS(Arrangement, early, before, after); }

void Arrangement::Place(float part) {
  if (moved_.empty()) {
    for (const auto& place : early->Children()) {
      Object& thing = GetObject().Get(place->name);
      moved_.push_back({thing, Turned(thing, thing.AnchoredPosition()), thing.SizeDelta()});
    }
  }
  const float eased = part * part * (3 - 2 * part);
  for (const Moved& moved : moved_) {
    Object& thing = *moved.thing;
    const Object& from = early->Get(thing.name);
    thing.SetSizeDelta(moved.sizeDelta);
    thing.SetAnchoredPosition(Turned(thing, moved.place));
    const Vec3 to = thing.LocalPosition();
    thing.SetSize(Lerp(from.Size(), thing.Size(), eased));
    thing.SetLocalPosition(Lerp(from.LocalPosition(), to, eased));
  }
}

void Arrangement::Fade(float part) {
  const auto show = [](const std::vector<Ref<Opacity>>& all, float value) {
    for (const Ref<Opacity>& one : all) {
      one->value = value;
      one->GetObject().SetActive(value > 0);
    }
  };
  // Fades out the objects that only belong to the first layout before those of the second one appear, because their
  // texts would overlap.
  show(before, std::max(0.0f, 1 - 2 * part));
  show(after, std::max(0.0f, 2 * part - 1));
}

}  // namespace veloria
