#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "net/voice/VoiceSettings.h"

struct OpusEncoder;
struct OpusDecoder;

namespace veloria::voice {

using Bytes = std::vector<std::uint8_t>;

// Encodes cleaned speech as small packets.
class VoiceEncoder {
 public:
  explicit VoiceEncoder(const VoiceSettings& settings);
  ~VoiceEncoder();
  VoiceEncoder(const VoiceEncoder&) = delete;

  // The number of samples in each packet.
  std::size_t FrameLength() const { return frameLength_; }
  Bytes Encode(std::span<const float> frame);

 private:
  std::size_t frameLength_;
  OpusEncoder* encoder_;
};

// Decodes voice packets into samples, 48,000 for each second.
class VoiceDecoder {
 public:
  static constexpr int rate = 48000;

  VoiceDecoder();
  ~VoiceDecoder();
  VoiceDecoder(const VoiceDecoder&) = delete;

  // Decodes a packet and adds its samples. If `hasLost` is set, the packet before it is missing, and its samples are
  // guessed from what this one still tells about it. An invalid packet adds nothing.
  void Decode(std::span<const std::uint8_t> packet, bool hasLost, std::vector<float>& samples);

 private:
  OpusDecoder* decoder_;
};

}  // namespace veloria::voice
