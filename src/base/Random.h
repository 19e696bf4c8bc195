#pragma once

#include <cstdint>
#include <string>
#include <utility>

namespace veloria {

// A random number generator: the same seed gives the same numbers on every machine. A copy continues with the same
// numbers, so a saved game goes on exactly as it would have.
class Random {
 public:
  explicit Random(std::uint64_t seed = 0) : state_(seed) {}

  // The next 64 random bits, made by SplitMix64.
  std::uint64_t Next() {
    std::uint64_t z = (state_ += 0x9E3779B97F4A7C15u);
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9u;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EBu;
    return z ^ (z >> 31);
  }

  // A random integer from `low` up to, but not including, `high`. Gives `low` if that range is empty.
  int Range(int low, int high) {
    if (high <= low) return low;
    const auto width = static_cast<std::uint64_t>(static_cast<std::int64_t>(high) - low);
    return static_cast<int>(low + static_cast<std::int64_t>((static_cast<unsigned __int128>(Next()) * width) >> 64));
  }

  // A random number between `low` and `high`, both included.
  float Range(float low, float high) {
    constexpr std::uint64_t steps = (1u << 24) - 1;
    return low + (high - low) * (static_cast<float>(Next() >> 40) / static_cast<float>(steps));
  }

  void Shuffle(auto&& items) {
    for (std::size_t i = items.size(); i > 1; --i) std::swap(items[i - 1], items[Range(0, static_cast<int>(i))]);
  }

  bool operator==(const Random&) const = default;

 private:
  std::uint64_t state_;
};

// A random name of 32 hexadecimal digits (128 bits) that nobody can guess.
std::string NewRandomId();

}  // namespace veloria
