#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <vector>

namespace veloria {

// Finds out below which graphic nothing moves. What lies there can be drawn once and kept as one picture, which spares
// most of the work where sparks or rays move over a crowded screen.
class StillGround {
 public:
  // So many graphics, from the lowest, are to be kept.
  std::size_t Count() const { return count_; }
  // Whether they have stood still for long enough to be worth it.
  bool IsSteady() const { return count_ > 0 && steadyFor_ >= 3; }

  // Compares two frames by what each looked like below each of its graphics.
  void Watch(const std::vector<std::uint64_t>& before, const std::vector<std::uint64_t>& now) {
    const auto change = std::ranges::mismatch(before, now).in2;
    if (change == now.end()) return;
    const auto first = static_cast<std::size_t>(std::max<std::ptrdiff_t>(change - now.begin() - 1, 0));
    steadyFor_ = first < count_ ? 0 : steadyFor_ + 1;
    movesFor_ = first == lowestMoving_ ? movesFor_ + 1 : 0;
    lowestMoving_ = first;
    constexpr int enough = 10;
    if (movesFor_ < enough || first == count_) return;
    count_ = first;
    steadyFor_ = 0;
  }

 private:
  std::size_t count_ = 0;
  std::size_t lowestMoving_ = 0;
  int steadyFor_ = 0;  // frames in which something moved
  int movesFor_ = 0;
};

}  // namespace veloria
