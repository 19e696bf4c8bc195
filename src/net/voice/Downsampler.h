#pragma once

#include <array>
#include <span>
#include <vector>

namespace veloria::voice {

// Makes a sound smaller for sending, from one piece to the next: keeps every third sample. Pitches that are too high
// for so few samples are removed, because they would be heard as wrong ones.
class Downsampler {
 public:
  Downsampler();
  // The number of samples must be a multiple of three.
  void Read(std::span<const float> samples, std::span<float> third);

 private:
  static constexpr std::size_t length = 33;
  std::array<float, length> weights_;
  std::vector<float> latest_ = std::vector<float>(length - 1);
};

}  // namespace veloria::voice
