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

// The groups of sounds, each with a volume of its own. People's voices have a group that the switches of the settings
// don't change.
enum class SoundGroup { Music, Effects, People };
inline std::vector<const char*> EnumNames(SoundGroup) { return {"music", "effects", "people"}; }

// A sound without an end that is fed while it plays, such as people's voices and films. One thread feeds it and the
// audio thread reads it: both have to be protected from each other, and neither may wait for long.
class SoundStream {
 public:
  virtual ~SoundStream() = default;
  // Gives the next frames, left and right by turns. Each frame is read only once. `out` is silent beforehand, and stays
  // so where there is nothing yet.
  virtual void Read(std::span<float> out) = 0;
};

// One sound that plays. It is shared between a source and the audio thread, and may only be used under the mixer's
// lock.
struct Voice {
  std::shared_ptr<const SoundClip> clip;
  std::shared_ptr<SoundStream> stream;  // used instead of a clip; it plays until `isPlaying` is set to false
  std::size_t position = 0;             // in frames
  float volume = 1;
  bool loops = false;
  bool isPlaying = false;
  bool isLeaving = false;  // whether the voice fades out, and ends then
  float share = 1;         // the present part of its volume, which the mixer fades to 0 and back
  SoundGroup group = SoundGroup::Effects;
  using Latest = std::array<float, 256>;
  Latest latest{};  // what was read last, for who wants to see the music
};

// Mixes all voices and hands them to the sound card. Without a sound card the voices go on silently, in step with the
// frames, so that code which waits for the end of a sound goes on, too.
class Mixer {
 public:
  static Mixer& Get();

  // Opens the sound card, if there is one.
  void Open();
  void Close() { card_.Close(); }
  // Must be called once a frame. Moves the voices on while there is no sound card, and looks for another card when the
  // sound server has ended or the card was pulled out.
  void Advance(double seconds);

  // Sets the volume of a group in decibels; -80 is silence.
  void SetGroupVolume(SoundGroup group, float decibels);
  float GroupVolume(SoundGroup group) const { return decibels_[static_cast<int>(group)]; }

  // Music and effects are silent for as long as somebody holds one of these, whatever their volumes: a microphone is
  // open, and would record them.
  using Hush = std::shared_ptr<void>;
  Hush HushAroundMicrophone();
  // Fades the music out, and stops it for as long as somebody holds the result, such as a film with sound.
  Hush RestMusic();

  // Passes everything that is played to this function, on the audio thread.
  void SetListener(std::function<void(std::span<const float>)> listener);

  // Must be held while a voice is read or written.
  std::unique_lock<std::mutex> Lock() { return std::unique_lock(mutex_); }
  void Add(std::shared_ptr<Voice> voice);

  // Mixes the next frames of all voices.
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
