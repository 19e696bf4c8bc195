#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "voice/VoiceSettings.h"

struct OpusEncoder;
struct OpusDecoder;

namespace veloria::voice {

using Bytes = std::vector<std::uint8_t>;

// Cleaned speech as small packets.
class VoiceEncoder {
 public:
  explicit VoiceEncoder(const VoiceSettings& settings);
  ~VoiceEncoder();
  VoiceEncoder(const VoiceEncoder&) = delete;

  // Samples in each packet.
  std::size_t FrameLength() const { return frameLength_; }
  Bytes Encode(std::span<const float> frame);

 private:
  std::size_t frameLength_;
  OpusEncoder* encoder_;
};

// And back, at the rate of the microphones.
class VoiceDecoder {
 public:
  static constexpr int rate = 48000;

  VoiceDecoder();
  ~VoiceDecoder();
  VoiceDecoder(const VoiceDecoder&) = delete;

  // Adds the samples of a packet. With `hasLost` the one before it is missing, and is made up from what this one still
  // knows of it. A packet that is none adds nothing.
  void Decode(std::span<const std::uint8_t> packet, bool hasLost, std::vector<float>& samples);

 private:
  OpusDecoder* decoder_;
};

}  // namespace veloria::voice
