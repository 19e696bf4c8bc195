#pragma once

#include <array>
#include <functional>
#include <memory>
#include <mutex>
#include <span>
#include <vector>

#include "engine/sound/SoundClip.h"
#include "engine/sound/SoundDevice.h"

namespace veloria {

// People are heard in a group of their own, which the switches of the settings leave alone.
enum class SoundGroup { Music, Effects, People };
inline std::vector<const char*> EnumNames(SoundGroup) { return {"music", "effects", "people"}; }

// A sound without an end that is fed while it plays, as people's voices and films are. Whoever feeds it and the audio
// thread, which reads it, have to keep out of each other's way; neither may wait for long.
class SoundStream {
 public:
  virtual ~SoundStream() = default;
  // The next frames, left and right by turns. Nobody else reads: what is handed over here is heard. `out` is silent
  // beforehand, and stays so where there is nothing yet.
  virtual void Read(std::span<float> out) = 0;
};

// One sound that plays. Shared between a source and the audio thread; read and written under the mixer's lock.
struct Voice {
  std::shared_ptr<const SoundClip> clip;
  std::shared_ptr<SoundStream> stream;  // in place of a clip; plays until `isPlaying` is taken back
  std::size_t position = 0;             // frames
  float volume = 1;
  bool loops = false;
  bool isPlaying = false;
  bool isLeaving = false;  // it fades out, and is over then
  float share = 1;         // of its volume; the mixer leads it to 0 and back
  SoundGroup group = SoundGroup::Effects;
  using Latest = std::array<float, 256>;
  Latest latest{};  // what was read last, for who wants to see the music
};

// Adds all voices up and hands them to the sound card. Without one it plays on silently, in step with the frames, so
// that whoever waits for the end of a sound goes on.
class Mixer {
 public:
  static Mixer& Get();

  // Opens the sound card; harmless when there is none.
  void Open();
  void Close() { card_.Close(); }
  // Called once a frame: moves the voices on while no sound card does, and looks for another one when the sound server
  // has ended or the card was pulled out.
  void Advance(double seconds);

  // In decibels; -80 is silence.
  void SetGroupVolume(SoundGroup group, float decibels);
  float GroupVolume(SoundGroup group) const { return decibels_[static_cast<int>(group)]; }

  // Music and effects are silent for as long as anybody holds one of these, whatever their volumes: a microphone is
  // open, and would hear them.
  using Hush = std::shared_ptr<void>;
  Hush HushAroundMicrophone();
  // Music fades out and stands still for as long as anybody holds one of these, such as a film that is heard.
  Hush RestMusic();

  // Hears all that is played, on the audio thread; nobody by default.
  void SetListener(std::function<void(std::span<const float>)> listener);

  // Held while a voice is read or written.
  std::unique_lock<std::mutex> Lock() { return std::unique_lock(mutex_); }
  void Add(std::shared_ptr<Voice> voice);

  // Adds up the next frames of all voices.
  void Mix(std::span<float> out);

 private:
  Hush Share(std::weak_ptr<void>& kept);

  std::mutex mutex_;
  std::vector<std::shared_ptr<Voice>> voices_;
  std::vector<float> voiceSamples_;
  std::function<void(std::span<const float>)> listener_;
  std::weak_ptr<void> hush_;
  std::weak_ptr<void> rest_;
  float decibels_[3] = {0, 0, 0};
  float gains_[3] = {1, 1, 1};
  SoundDevice card_;
  double silentFrames_ = 0;
};

}  // namespace veloria
