#pragma once

#include <memory>
#include <mutex>
#include <span>
#include <vector>

#include "engine/sound/SoundClip.h"

namespace veloria {

enum class SoundGroup { Music, Effects };
inline std::vector<const char*> EnumNames(SoundGroup) { return {"music", "effects"}; }

// One sound that plays. Shared between a source and the audio thread; read and written under the mixer's lock.
struct Voice {
  std::shared_ptr<const SoundClip> clip;
  std::size_t position = 0;  // frames
  float volume = 1;
  bool loops = false;
  bool isPlaying = false;
  SoundGroup group = SoundGroup::Effects;
};

// Adds all voices up and hands them to the sound card. Without one it plays on silently, in step with the frames, so
// that whoever waits for the end of a sound goes on.
class Mixer {
 public:
  static Mixer& Get();

  // Opens the sound card; harmless when there is none.
  void Open();
  void Close();
  // Called once a frame: moves the voices on while no sound card does.
  void Advance(double seconds);

  // In decibels; -80 is silence.
  void SetGroupVolume(SoundGroup group, float decibels);
  float GroupVolume(SoundGroup group) const { return decibels_[static_cast<int>(group)]; }

  // Held while a voice is read or written.
  std::unique_lock<std::mutex> Lock() { return std::unique_lock(mutex_); }
  void Add(std::shared_ptr<Voice> voice);

  // Adds up the next frames of all voices.
  void Mix(std::span<float> out);

 private:
  std::mutex mutex_;
  std::vector<std::shared_ptr<Voice>> voices_;
  std::vector<float> voiceSamples_;
  float decibels_[2] = {0, 0};
  float gains_[2] = {1, 1};
  unsigned device_ = 0;
  double silentFrames_ = 0;
};

}  // namespace veloria
