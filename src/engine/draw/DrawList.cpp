#include "engine/draw/DrawList.h"

#include <algorithm>
#include <bit>

#include "engine/draw/Program.h"
#include "engine/draw/Textures.h"

namespace veloria {

namespace {

// Limits a rectangle to the part that is to be drawn. `bounds` gives this part in fractions of half the rectangle's
// size: -1 is the left or lower edge, and 1 the opposite one.
Quad PartOf(Quad quad, const Bounds& bounds) {
  quad.from = quad.half * Vec2{bounds.left, bounds.bottom};
  quad.to = quad.half * Vec2{bounds.right, bounds.top};
  return quad;
}

}  // namespace

struct DrawList::Cells {
  int bottom;
  int top;
  std::uint64_t columns;

  bool AreMany() const { return (top - bottom + 1) * std::popcount(columns) >= 64 * 64 / 16; }

  // Finds the grid cells that an area covers. Parts beyond the canvas count as its outermost cells.
  static Cells Below(const Bounds& bounds) {
    const auto cell = [](float place, float size) {
      return static_cast<int>(std::clamp((place / size + 0.5f) * 64, 0.0f, 63.0f));
    };
    const int left = cell(bounds.left, 720);
    const int right = cell(bounds.right, 720);
    return {cell(bounds.bottom, 1280), cell(bounds.top, 1280), (~std::uint64_t{0} >> (63 - right + left)) << left};
  }
};

void DrawList::Clear() {
  look_.Clear();
  clips_.clear();
  clipLooks_.clear();
  Forget();
}

void DrawList::Forget() {
  for (Batch& batch : batches_) {
    batch.quads.clear();
    spare_.push_back(std::move(batch.quads));
  }
  batches_.clear();
  covers_.clear();
  spaces.clear();
  look_.Cover();
  layerStart_ = 0;
}

void DrawList::Begin(const Graphic& graphic, bool isLayer) {
  if (isLayer) layerStart_ = batches_.size();
  look_.Begin(graphic, isLayer);
}

void DrawList::AddClip(const ClipShape& clip) {
  clips_.push_back(clip);
  clipLooks_.push_back(Mix(clip.outer < 0 ? 0 : clipLooks_[static_cast<std::size_t>(clip.outer)], clip));
}

Bounds BoundsOf(const Quad& quad) {
  const Vec2 middle = (quad.from + quad.to) / 2;
  const Vec2 half = (quad.to - quad.from) / 2;
  const Vec2 center = quad.center + quad.right * middle.x + quad.up * middle.y;
  const float width = std::abs(quad.right.x) * half.x + std::abs(quad.up.x) * half.y;
  const float height = std::abs(quad.right.y) * half.x + std::abs(quad.up.y) * half.y;
  return {center.x - width, center.y - height, center.x + width, center.y + height};
}

std::size_t DrawList::FindBatch(Batch::Kind kind, bool isClipped, int texture, const Cells& cells) {
  for (std::size_t i = batches_.size(); i-- > layerStart_;) {
    const Batch& batch = batches_[i];
    const bool takesIt = batch.kind == Batch::Mixed
                             ? !cells.AreMany() && (texture < 0 || texture == batch.texture)
                             : batch.kind == kind && batch.texture == texture && batch.isClipped == isClipped;
    if (takesIt) return i;
    std::uint64_t covered = 0;
    for (int row = cells.bottom; row <= cells.top; ++row) covered |= covers_[i][row];
    if (covered & cells.columns) break;
  }
  // Rectangles can only be drawn together in a batch if they are of one kind. If there are very many batches, because
  // things of different kinds lie over one another, as cards do, further rectangles share a batch for mixed kinds.
  const std::size_t crowd = IsDrawnAside() ? 8 : 32;
  if (!cells.AreMany() && batches_.size() >= layerStart_ + crowd) {
    Batch& last = batches_.back();
    if (!last.hasLarge && (last.texture < 0 || texture < 0 || last.texture == texture)) {
      last.kind = Batch::Mixed;
      last.isClipped = true;
      last.texture = std::max(last.texture, texture);
      return batches_.size() - 1;
    }
  }
  batches_.push_back({kind, isClipped, texture, false, {}});
  covers_.emplace_back().fill(0);
  if (!spare_.empty()) {
    batches_.back().quads = std::move(spare_.back());
    spare_.pop_back();
  }
  return batches_.size() - 1;
}

void DrawList::Add(Batch::Kind kind, int texture, const Quad& quad, const Bounds& seen) {
  const Bounds area = BoundsOf(quad);
  const Cells cells = Cells::Below(area);
  const std::size_t place = FindBatch(kind, quad.clip >= 0, texture, cells);
  batches_[place].hasLarge |= cells.AreMany();
  const std::uint64_t clip = quad.clip < 0 ? 0 : clipLooks_[static_cast<std::size_t>(quad.clip)];
  look_.Add(Mix(Mix(clip, std::array{static_cast<int>(kind), texture}), quad), area.Common(seen));
  batches_[place].quads.push_back(quad);
  for (int row = cells.bottom; row <= cells.top; ++row) covers_[place][row] |= cells.columns;
}

Changes DrawList::ChangesSince(const DrawList& before, const std::vector<int>& refreshed) const {
  if (spaces.size() != before.spaces.size()) return Changes::Everywhere();
  Changes changes = look_.ChangesSince(before.look_);
  // Even if the same rectangles are drawn as before, they look different when the pixels of their texture have changed.
  for (std::size_t i = 0; i < batches_.size(); ++i) {
    const int texture = batches_[i].texture;
    Areas moved;
    if (std::ranges::count(refreshed, texture) > 0) moved = Bounds{-1, -1, 1, 1};
    if (texture >= Textures::firstSpace) {
      const std::size_t space = static_cast<std::size_t>(texture - Textures::firstSpace);
      moved = spaces[space].ChangesSince(before.spaces[space]);
    }
    for (const Bounds& part : moved.Boxes()) {
      for (const Quad& quad : batches_[i].quads) {
        // The changed part is smoothed, so it also shows in the pixels beside it.
        constexpr float smoothed = 4;
        const Bounds area = BoundsOf(PartOf(quad, part)).Grown(smoothed).Common(BoundsOf(quad));
        changes.all.Include(area);
        if (i < layerStart_) changes.below.Include(area);
      }
    }
  }
  return changes;
}

}  // namespace veloria
