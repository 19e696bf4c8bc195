#pragma once

#include <deque>

#include "base/Clock.h"
#include "engine/sound/Mixer.h"
#include "net/voice/RemoteVoiceRecorder.h"
#include "net/voice/VoiceCoder.h"

namespace veloria::voice {

// Plays what another player says. Compensates for packets that come early or late, and replaces lost ones by estimated
// sound.
class RemoteVoice : public SoundStream {
 public:
  // Adds a packet with a piece of the voice. `number` grows by one with each packet.
  void Add(std::uint16_t number, Bytes packet);
  void Read(std::span<float> out) override;

  // The number of voice packets that are waiting to be played.
  std::size_t Waiting() const;
  // Mutes this voice for the local player, or makes it audible again.
  void SetMuted(bool isMuted);
  bool IsMuted() const { return isMuted_; }
  // Whether the other player is speaking now. Their voice is only recorded while they speak, not while their open
  // microphone sends other sounds.
  std::atomic<bool> isSpeaking = false;
  RemoteVoiceRecorder recorder;

 private:
  struct Packet {
    std::uint16_t number;
    Bytes sound;
  };
  // Decodes the next samples of the voice. Gives false if there are none.
  bool Refill();

  mutable std::mutex mutex_;
  std::deque<Packet> packets_;
  bool isPlaying_ = false;  // whether the voice is being played; that begins only when enough packets have arrived
  std::optional<std::uint16_t> played_;
  std::atomic<bool> isMuted_ = false;

  // Only the audio thread, which plays the voice, may use the variables below.
  VoiceDecoder decoder_;
  std::vector<float> samples_;
  double position_ = 0;
};

}  // namespace veloria::voice
