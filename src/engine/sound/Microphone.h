#pragma once

#include <functional>
#include <mutex>
#include <span>
#include <vector>

#include "engine/sound/Mixer.h"

namespace veloria {

// Records sound in one of two ways. `Start` records a fixed length and keeps the recording. `Listen` passes the sound
// on to a function for as long as the microphone is open. Meanwhile music and effects are silent.
class Microphone {
 public:
  static constexpr int rate = 44100;        // the samples a second in recordings that are kept
  static constexpr int streamRate = 48000;  // the samples a second in sound that is passed on while it is heard
  // the number of samples in a block of sound that is passed on, which is 10 ms
  static constexpr int blockSize = 480;

  ~Microphone() { Stop(); }
  // Starts a recording. Gives false if there is no microphone.
  bool Start(float seconds);
  // Opens the microphone and passes on its sound until it is closed. `hear` is called with one block after the other,
  // on the audio thread.
  bool Listen(std::function<void(std::span<const float> block)> hear);
  void Stop();
  // Must be called once a frame while the microphone is open. If the sound server has ended, looks for another device.
  // Gives false if there is no microphone any more.
  bool Keep();
  // The number of samples that were recorded so far, with one channel.
  std::size_t Position() const;
  std::vector<float> Samples() const;

  // Lets all microphones hear short beeps for this long. Used by scripts, which have no voice.
  static void Say(float seconds);

 private:
  bool Open(int deviceRate, int blockLength, void (*hear)(void*, std::uint8_t*, int));
  void Hear(std::span<float> heard);

  mutable std::mutex mutex_;
  std::vector<float> samples_;
  std::size_t length_ = 0;
  std::function<void(std::span<const float>)> hear_;
  std::vector<float> block_;  // samples that were heard, but don't fill a block yet
  SoundDevice device_;
  Mixer::Hush hush_;  // keeps music and effects silent while the microphone is open
};

}  // namespace veloria
