#include "engine/draw/DrawList.h"

#include <algorithm>
#include <bit>
#include <cstring>

#include "engine/draw/Textures.h"

namespace veloria {

namespace {

template <typename T>
bool AreSameBytes(const std::vector<T>& a, const std::vector<T>& b) {
  return a.size() == b.size() && (a.empty() || std::memcmp(a.data(), b.data(), a.size() * sizeof(T)) == 0);
}

// A number for all that was mixed into it.
template <typename T>
std::uint64_t Mix(std::uint64_t look, const T& more) {
  static_assert(sizeof(T) % 8 == 0);
  std::array<std::uint64_t, sizeof(T) / 8> words;
  std::memcpy(words.data(), &more, sizeof(T));
  for (const std::uint64_t word : words) {
    look = (look ^ word) * 0x9E3779B97F4A7C15;
    look ^= look >> 32;
  }
  return look;
}

// What of a picture lies within these bounds, which go from -1 to 1.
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

  // What lies beyond the canvas counts to the outermost cells.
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
  clips.clear();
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
  layerStart_ = 0;
  look_ = 0;
  for (const ClipShape& clip : clips) look_ = Mix(look_, clip);
}

Bounds BoundsOf(const Quad& quad) {
  const Vec2 middle = (quad.from + quad.to) / 2;
  const Vec2 half = (quad.to - quad.from) / 2;
  const Vec2 center = quad.center + quad.right * middle.x + quad.up * middle.y;
  const float width = std::abs(quad.right.x) * half.x + std::abs(quad.up.x) * half.y;
  const float height = std::abs(quad.right.y) * half.x + std::abs(quad.up.y) * half.y;
  return {center.x - width, center.y - height, center.x + width, center.y + height};
}

void DrawList::AddClip(const ClipShape& clip) {
  clips.push_back(clip);
  look_ = Mix(look_, clip);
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
  // Many batches mean that things of different kinds lie over one another, as cards do.
  constexpr std::size_t crowd = 32;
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

void DrawList::Add(Batch::Kind kind, int texture, const Quad& quad) {
  const Cells cells = Cells::Below(BoundsOf(quad));
  const std::size_t place = FindBatch(kind, quad.clip >= 0, texture, cells);
  batches_[place].hasLarge |= cells.AreMany();
  look_ = Mix(Mix(look_, std::array{static_cast<int>(kind), texture}), quad);
  batches_[place].quads.push_back(quad);
  for (int row = cells.bottom; row <= cells.top; ++row) covers_[place][row] |= cells.columns;
}

Areas DrawList::ChangesSince(const DrawList& before, std::vector<int> refreshed) const {
  const auto isSameKind = [](const Batch& a, const Batch& b) {
    return a.kind == b.kind && a.isClipped == b.isClipped && a.texture == b.texture;
  };
  if (!AreSameBytes(clips, before.clips) || spaces.size() != before.spaces.size() ||
      !std::equal(batches_.begin(), batches_.end(), before.batches_.begin(), before.batches_.end(), isSameKind)) {
    return Bounds::Everywhere();
  }
  // A pixel is as it was when the quads above it are the same ones in the same order.
  Areas changes;
  for (std::size_t i = 0; i < batches_.size(); ++i) {
    const std::vector<Quad>& now = batches_[i].quads;
    const std::vector<Quad>& old = before.batches_[i].quads;
    const int texture = batches_[i].texture;
    const bool isRefreshed = std::find(refreshed.begin(), refreshed.end(), texture) != refreshed.end();
    if (texture >= Textures::firstSpace) {
      // A view into space may look as before, but for what has moved there.
      const std::size_t space = static_cast<std::size_t>(texture - Textures::firstSpace);
      const Bounds moved = spaces[space].ChangesSince(before.spaces[space]);
      for (const Quad& quad : now) {
        if (!moved.IsEmpty()) changes.Include(BoundsOf(PartOf(quad, moved)));
      }
    }
    if (!isRefreshed && AreSameBytes(now, old)) continue;
    for (std::size_t q = 0; q < std::max(now.size(), old.size()); ++q) {
      const bool isSame = q < now.size() && q < old.size() && std::memcmp(&now[q], &old[q], sizeof(Quad)) == 0;
      if (isSame && !isRefreshed) continue;
      if (q < now.size()) changes.Include(BoundsOf(now[q]));
      if (q < old.size()) changes.Include(BoundsOf(old[q]));
    }
  }
  return changes;
}

}  // namespace veloria
