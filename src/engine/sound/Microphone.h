#pragma once

#include <functional>
#include <mutex>
#include <span>
#include <vector>

#include "engine/sound/Mixer.h"

namespace veloria {

// Listens to what is said at this device, in one of two ways: it records into samples of a fixed length and stays so
// once it is full, or it hands on what it hears for as long as it is open. Music and effects are silent meanwhile.
class Microphone {
 public:
  static constexpr int rate = 44100;        // of a recording
  static constexpr int streamRate = 48000;  // of what is handed on
  static constexpr int blockSize = 480;     // 10 ms of it

  ~Microphone() { Stop(); }
  // False when there is no microphone.
  bool Start(float seconds);
  // Without an end: `hear` gets one block after the other, on the audio thread.
  bool Listen(std::function<void(std::span<const float> block)> hear);
  void Stop();
  // Called once a frame while it is open: looks for another one when the sound server has ended. False when there is
  // none any more.
  bool Keep();
  // Samples so far, one channel.
  std::size_t Position() const;
  std::vector<float> Samples() const;

  // For scripts, which have no mouth: from now on all microphones hear beeps of a quarter second for so long.
  static void Say(float seconds);

 private:
  bool Open(int deviceRate, int blockLength, void (*hear)(void*, std::uint8_t*, int));
  void Hear(std::span<float> heard);

  mutable std::mutex mutex_;
  std::vector<float> samples_;
  std::size_t length_ = 0;
  std::function<void(std::span<const float>)> hear_;
  std::vector<float> block_;  // what isn't a whole block yet
  SoundDevice device_;
  Mixer::Hush hush_;  // held while it is open
};

}  // namespace veloria
