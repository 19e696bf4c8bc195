#pragma once

#include <functional>
#include <mutex>
#include <span>
#include <vector>

#include "engine/sound/Mixer.h"

namespace veloria {

// Records sound in one of two ways. `Start` records a fixed length and keeps it. `Listen` passes on what is heard for
// as long as the microphone is open. Meanwhile music and effects are silent.
class Microphone {
 public:
  static constexpr int rate = 44100;        // samples a second in recordings
  static constexpr int streamRate = 48000;  // samples a second in sound that is passed on
  static constexpr int blockSize = 480;     // the length of a block that is passed on, which is 10 ms

  ~Microphone() { Stop(); }
  // Gives false if there is no microphone.
  bool Start(float seconds);
  // Passes on sound without an end. `hear` is called with one block after the other, on the audio thread.
  bool Listen(std::function<void(std::span<const float> block)> hear);
  void Stop();
  // Must be called once a frame while the microphone is open. If the sound server has ended, looks for another device.
  // Gives false if there is none any more.
  bool Keep();
  // The number of samples that were recorded so far, with one channel.
  std::size_t Position() const;
  std::vector<float> Samples() const;

  // Lets all microphones hear short beeps for this long. For scripts, which have no voice.
  static void Say(float seconds);

 private:
  bool Open(int deviceRate, int blockLength, void (*hear)(void*, std::uint8_t*, int));
  void Hear(std::span<float> heard);

  mutable std::mutex mutex_;
  std::vector<float> samples_;
  std::size_t length_ = 0;
  std::function<void(std::span<const float>)> hear_;
  std::vector<float> block_;  // samples that don't fill a block yet
  SoundDevice device_;
  Mixer::Hush hush_;  // held while the microphone is open
};

}  // namespace veloria
