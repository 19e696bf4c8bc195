#pragma once

#include <algorithm>
#include <cstddef>
#include <vector>

namespace veloria {

// The upright box around what things cover; empty at first.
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
  constexpr float Size() const { return IsEmpty() ? 0 : (right - left) * (top - bottom); }
  constexpr bool operator==(const Bounds&) const = default;
};

// What has changed of a picture: a few boxes, so that small things far apart don't drag along what lies between them.
class Areas {
 public:
  Areas() = default;
  Areas(const Bounds& one) { Include(one); }

  void Include(Bounds change) {
    if (change.IsEmpty()) return;
    for (std::size_t i = 0; i < boxes_.size();) {
      Bounds both = boxes_[i];
      both.Include(change);
      const bool isFull = boxes_.size() == most && i + 1 == boxes_.size();
      if (!isFull && both.Size() > boxes_[i].Size() + change.Size() + worthwhile) {
        ++i;
        continue;
      }
      // Together they may now reach others.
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
  static constexpr float worthwhile = 60 * 60;  // a box of its own costs something too

  std::vector<Bounds> boxes_;
};

}  // namespace veloria
