#include "engine/draw/FrameLook.h"

#include <algorithm>

#include "engine/draw/DrawList.h"

namespace veloria {

void FrameLook::Cover() {
  for (GraphicLook& look : graphics_) look = {look.graphic, {}, 0, 0};
  quads_.clear();
  below_ = 0;
}

void FrameLook::Begin(const Graphic& graphic, bool isAbove) {
  if (isAbove) below_ = graphics_.size();
  graphics_.push_back({&graphic, {}, quads_.size(), quads_.size()});
}

void FrameLook::Add(std::uint64_t number, const Bounds& area) {
  quads_.push_back({number, area});
  GraphicLook& graphic = graphics_.back();
  graphic.whole.number = Mix(graphic.whole.number, number);
  graphic.whole.area.Include(area);
  graphic.end = quads_.size();
}

// Finds the parts of the frame that have changed. A pixel stays as it is if the same rectangles of the same graphics
// cover it in the same order.
Changes FrameLook::ChangesSince(const FrameLook& before) const {
  Changes changes;
  // The areas of graphics that look as before, but now belong to another drawing layer. The lowest layer is kept as a
  // picture, so this picture has to change there, but the frame hasn't.
  Areas regrouped;
  bool hasLarge = false;
  std::size_t old = 0;
  const auto leaveOutUntil = [&](std::size_t next) {
    for (; old < next; ++old) {
      (old < before.below_ ? changes.below : changes.all).Include(before.graphics_[old].whole.area);
    }
  };
  for (std::size_t i = 0; i < graphics_.size(); ++i) {
    const GraphicLook& now = graphics_[i];
    Areas& areas = i < below_ ? changes.below : changes.all;
    const auto known = std::find_if(before.graphics_.begin() + static_cast<std::ptrdiff_t>(old), before.graphics_.end(),
                                    [&](const GraphicLook& look) { return look.graphic == now.graphic; });
    if (known == before.graphics_.end()) {
      areas.Include(now.whole.area);
      continue;
    }
    leaveOutUntil(static_cast<std::size_t>(known - before.graphics_.begin()));
    if ((i < below_) != (old < before.below_)) {
      regrouped.Include(known->whole.area);
      regrouped.Include(now.whole.area);
    }
    ++old;
    if (now.whole.number == known->whole.number) continue;
    Compare(now, before, *known, areas);
    constexpr float large = canvasBounds.Size() / 16;
    const bool isLarge = std::max(now.whole.area.Size(), known->whole.area.Size()) >= large;
    if (!changes.moving || (isLarge && !hasLarge)) changes.moving = now.graphic;
    hasLarge |= isLarge;
  }
  leaveOutUntil(before.graphics_.size());
  for (const Bounds& area : changes.below.Boxes()) changes.all.Include(area);
  if (!Above()) return changes;
  if (!before.Above()) regrouped = Bounds::Everywhere();
  for (const Bounds& area : regrouped.Boxes()) changes.below.Include(area);
  return changes;
}

void FrameLook::Compare(const GraphicLook& now, const FrameLook& before, const GraphicLook& old, Areas& changes) const {
  const std::size_t count = now.end - now.begin;
  const std::size_t oldCount = old.end - old.begin;
  for (std::size_t i = 0; i < std::max(count, oldCount); ++i) {
    const Look quad = i < count ? quads_[now.begin + i] : Look();
    const Look oldQuad = i < oldCount ? before.quads_[old.begin + i] : Look();
    if (quad.number == oldQuad.number) continue;
    changes.Include(quad.area);
    changes.Include(oldQuad.area);
  }
}

}  // namespace veloria
