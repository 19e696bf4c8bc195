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
  constexpr Bounds Grown(float length) const { return {left - length, bottom - length, right + length, top + length}; }
  // The area that lies in both rectangles.
  constexpr Bounds Common(const Bounds& other) const {
    return {std::max(left, other.left), std::max(bottom, other.bottom), std::min(right, other.right),
            std::min(top, other.top)};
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
    while (!boxes_.empty()) {
      const auto added = [&change](const Bounds& box) {
        Bounds both = box;
        both.Include(change);
        return both.Size() - box.Size() - change.Size();
      };
      const auto nearest = std::ranges::min_element(boxes_, {}, added);
      if (boxes_.size() < most && added(*nearest) > worthwhile_) break;
      // The changed area is joined with this rectangle. The larger rectangle may now be joined with further ones, so
      // the search starts again.
      change.Include(*nearest);
      *nearest = boxes_.back();
      boxes_.pop_back();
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
