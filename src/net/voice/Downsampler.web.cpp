/*
 * Filters a sound with 33 weights and keeps one result for every three samples. The last 32
 * samples are carried over, so pieces join without a break.
 */
#include "net/voice/Downsampler.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>

namespace veloria::voice {

Downsampler::Downsampler() {
  // A third of the rate can carry pitches up to 1/6, about 0.167, so this leaves some room for the
  // filter's gradual fall.
  constexpr float highest = 0.15f;  // the highest pitch that stays, as a part of the samples' rate
  constexpr float middle = (length - 1) / 2.0f;
  constexpr float pi = std::numbers::pi_v<float>;
  for (std::size_t i = 0; i < length; ++i) {
    const float distance = static_cast<float>(i) - middle;
    // In the middle the quotient would be 0 / 0, so its limit is used.
    const float wave = distance == 0 ? 2 * highest : std::sin(2 * pi * highest * distance) / (pi * distance);
    weights_[i] = wave * (0.5f + 0.5f * std::cos(pi * distance / (middle + 1)));
  }
  const float sum = std::accumulate(weights_.begin(), weights_.end(), 0.0f);
  for (float& weight : weights_) weight /= sum;
}

void Downsampler::Read(std::span<const float> samples, std::span<float> third) {
  // With 480 new samples this holds 512, and the last of 160 results uses 477 to 509.
  latest_.insert(latest_.end(), samples.begin(), samples.end());
  for (std::size_t i = 0; i < third.size(); ++i) {
    third[i] = std::inner_product(weights_.begin(), weights_.end(),
                                  latest_.begin() + static_cast<std::ptrdiff_t>(3 * i), 0.0f);
  }
  latest_.erase(latest_.begin(), latest_.end() - (length - 1));
}

}  // namespace veloria::voice
