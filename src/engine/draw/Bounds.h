#pragma once

#include <algorithm>
#include <cstddef>
#include <vector>

namespace veloria {

// A rectangle that grows to contain everything that is added to it. It is empty at first.
struct Bounds {
  float left = 1e9f;
  float bottom = 1e9f;
  float right = -1e9f;
  float top = -1e9f;

  static constexpr Bounds Everywhere() { return {-1e9f, -1e9f, 1e9f, 1e9f}; }
  constexpr bool IsEmpty() const { return left >= right || bottom >= top; }
  constexpr void Include(const Bounds& other) {
    left = std::min(left, other.left);
    bottom = std::min(bottom, other.bottom);
    right = std::max(right, other.right);
    top = std::max(top, other.top);
  }
  constexpr bool Meets(const Bounds& other) const {
    return left < other.right && other.left < right && bottom < other.top && other.bottom < top;
  }
  constexpr float Size() const { return IsEmpty() ? 0 : (right - left) * (top - bottom); }
  constexpr bool operator==(const Bounds&) const = default;
};

// The areas of a picture that must be drawn anew, as a few rectangles. Changes that lie far apart get separate
// rectangles, so that the area between them needn't be drawn.
class Areas {
 public:
  Areas() = default;
  // Two changed areas are joined into one rectangle if this adds no more unchanged area than `worthwhile`, because each
  // separate rectangle costs some time, too.
  explicit Areas(float worthwhile) : worthwhile_(worthwhile) {}
  Areas(const Bounds& one) { Include(one); }

  void Include(Bounds change) {
    if (change.IsEmpty()) return;
    for (std::size_t i = 0; i < boxes_.size();) {
      Bounds both = boxes_[i];
      both.Include(change);
      const bool isFull = boxes_.size() == most && i + 1 == boxes_.size();
      if (!isFull && both.Size() > boxes_[i].Size() + change.Size() + worthwhile_) {
        ++i;
        continue;
      }
      // The changed area was joined with one of the rectangles. The larger rectangle may now be joined with further
      // ones, so the search starts again.
      change = both;
      boxes_[i] = boxes_.back();
      boxes_.pop_back();
      i = 0;
    }
    boxes_.push_back(change);
  }
  bool IsEmpty() const { return boxes_.empty(); }
  const std::vector<Bounds>& Boxes() const { return boxes_; }

 private:
  static constexpr std::size_t most = 12;

  float worthwhile_ = 60 * 60;  // in square units of the canvas
  std::vector<Bounds> boxes_;
};

}  // namespace veloria
