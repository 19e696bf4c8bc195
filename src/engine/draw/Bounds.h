#pragma once

#include <algorithm>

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
  constexpr bool operator==(const Bounds&) const = default;
};

}  // namespace veloria
