#pragma once

#include <functional>
#include <mutex>
#include <span>
#include <vector>

#include "base/Words.h"
#include "engine/sound/Mixer.h"

namespace veloria {

// Records sound in one of two ways. `Start` records a fixed length and keeps the recording. `Listen` passes the sound
// on to a function for as long as the microphone is open. Meanwhile music and effects are silent.
class Microphone {
 public:
  static constexpr int rate = 44100;        // samples per second of a recording that `Start` makes
  static constexpr int streamRate = 48000;  // samples per second of the sound that `Listen` passes on
  // The number of samples in each block of sound that `Listen` passes on; a block lasts 10 ms.
  static constexpr int blockSize = 480;

  Microphone();
  ~Microphone();
  // Starts a recording. Gives false if there is no microphone. A browser may first ask the player for their permission;
  // the recording then begins when they have given it.
  bool Start(float seconds);
  // Opens the microphone and calls `hear` with each block of sound, on the audio thread, until `Stop` closes the
  // microphone.
  bool Listen(std::function<void(std::span<const float> block)> hear);
  void Stop();
  // Must be called once a frame while the microphone is open. If the sound server has ended, looks for another device.
  // Gives false if there is no microphone any more, or if the browser may not use it.
  bool KeepOpen();
  // Tells the player why no microphone could be opened, and what helps.
  static Words WhyClosed();
  // Whether there may be a microphone, but the player's browser keeps it from the game.
  static bool IsForbidden();
  // How many samples the microphone has recorded so far. The recording has one channel.
  std::size_t Position() const;
  std::vector<float> Samples() const;

  // Lets all microphones hear short beeps for this many seconds. Automated tests use this in place of a voice.
  static void SimulateBeeps(float seconds);

 private:
  struct Device;

  bool Open(int deviceRate, int blockLength, void (*hear)(void*, std::uint8_t*, int));
  void Hear(std::span<float> heard);

  mutable std::mutex mutex_;
  std::vector<float> samples_;
  std::size_t length_ = 0;
  std::function<void(std::span<const float>)> hear_;
  std::vector<float> block_;  // samples from the microphone that are kept until there are enough for a whole block
  const std::unique_ptr<Device> device_;
  Mixer::Hush hush_;  // keeps music and effects silent while the microphone is open
};

}  // namespace veloria
