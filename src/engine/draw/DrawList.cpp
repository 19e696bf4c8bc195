#include "engine/draw/DrawList.h"

#include <algorithm>
#include <cstring>

namespace veloria {

namespace {

struct Cells {
  int top;
  int bottom;
  std::uint64_t columns;
};

// The grid cells below a quad. What lies beyond the canvas counts to the outermost cells.
Cells CellsBelow(const Quad& quad) {
  const float growth = quad.softness + 1;
  const float width = std::abs(quad.right.x) * (quad.half.x + growth) + std::abs(quad.up.x) * (quad.half.y + growth);
  const float height = std::abs(quad.right.y) * (quad.half.x + growth) + std::abs(quad.up.y) * (quad.half.y + growth);
  const auto cell = [](float place, float size) {
    return static_cast<int>(std::clamp((place / size + 0.5f) * 64, 0.0f, 63.0f));
  };
  const int left = cell(quad.center.x - width, 720);
  const int right = cell(quad.center.x + width, 720);
  return {cell(quad.center.y - height, 1280), cell(quad.center.y + height, 1280),
          (~std::uint64_t{0} >> (63 - right + left)) << left};
}

template <typename T>
bool AreSameBytes(const std::vector<T>& a, const std::vector<T>& b) {
  return a.size() == b.size() && (a.empty() || std::memcmp(a.data(), b.data(), a.size() * sizeof(T)) == 0);
}

}  // namespace

void DrawList::Clear() {
  for (Batch& batch : batches_) {
    batch.quads.clear();
    spare_.push_back(std::move(batch.quads));
  }
  batches_.clear();
  covers_.clear();
  clips.clear();
}

void DrawList::Add(Batch::Kind kind, int texture, const Quad& quad) {
  const Cells cells = CellsBelow(quad);
  std::size_t place = batches_.size();
  for (std::size_t i = batches_.size(); i-- > 0;) {
    if (batches_[i].kind == kind && batches_[i].texture == texture) {
      place = i;
      break;
    }
    std::uint64_t covered = 0;
    for (int row = cells.top; row <= cells.bottom; ++row) covered |= covers_[i][row];
    if (covered & cells.columns) break;
  }
  if (place == batches_.size()) {
    batches_.push_back({kind, texture, {}});
    covers_.emplace_back().fill(0);
    if (!spare_.empty()) {
      batches_.back().quads = std::move(spare_.back());
      spare_.pop_back();
    }
  }
  batches_[place].quads.push_back(quad);
  for (int row = cells.top; row <= cells.bottom; ++row) covers_[place][row] |= cells.columns;
}

bool DrawList::operator==(const DrawList& other) const {
  return AreSameBytes(clips, other.clips) && std::equal(batches_.begin(), batches_.end(), other.batches_.begin(),
                                                        other.batches_.end(), [](const Batch& a, const Batch& b) {
                                                          return a.kind == b.kind && a.texture == b.texture &&
                                                                 AreSameBytes(a.quads, b.quads);
                                                        });
}

}  // namespace veloria
