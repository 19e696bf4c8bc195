#pragma once

#include <deque>

#include "base/Clock.h"
#include "engine/sound/Mixer.h"
#include "voice/RemoteVoiceRecorder.h"
#include "voice/VoiceCoder.h"

namespace veloria::voice {

// What one of the others says, as it comes: packets that are early or late are evened out, and what is lost is made up.
class RemoteVoice : public SoundStream {
 public:
  // `number` goes up by one with each packet.
  void Add(std::uint16_t number, Bytes packet);
  void Read(std::span<float> out) override;

  // Packets that wait to be played.
  std::size_t Waiting() const;
  // Whether he is heard at present.
  void SetMuted(bool isMuted);
  bool IsMuted() const { return isMuted_; }
  // Whether what he says is speech, for the recorder: the rest of an open microphone isn't kept.
  std::atomic<bool> isSpeaking = false;
  RemoteVoiceRecorder recorder;

 private:
  struct Packet {
    std::uint16_t number;
    Bytes sound;
  };
  // The next samples; false when none are there.
  bool Refill();

  mutable std::mutex mutex_;
  std::deque<Packet> packets_;
  bool isPlaying_ = false;  // enough has come to begin
  std::optional<std::uint16_t> played_;
  std::atomic<bool> isMuted_ = false;

  // The audio thread's own.
  VoiceDecoder decoder_;
  std::vector<float> samples_;
  double position_ = 0;
};

}  // namespace veloria::voice
