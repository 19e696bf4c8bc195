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

// Every sound belongs to one of these groups, and each group has a volume of its own. `People` is for voice chat:
// players can switch off music and effects in the settings, but not this group.
enum class SoundGroup { Music, Effects, People };
inline std::vector<const char*> EnumNames(SoundGroup) { return {"music", "effects", "people"}; }

// A sound without a fixed end whose samples arrive while it plays, such as a voice chat or a film. One thread writes
// the samples while the audio thread reads them, so both must hold a lock, and only for a short time.
class SoundStream {
 public:
  virtual ~SoundStream() = default;
  // Writes the next samples of this sound to `out`, left and right by turns. `out` already contains silence. If too few
  // samples have arrived, the rest of `out` stays silent.
  virtual void Read(std::span<float> out) = 0;
  // Whether the sound may stand still while nobody can hear it, which saves the work of decoding it.
  virtual bool CanWait() const { return false; }
};

// A sound that is playing. An audio source shares it with the audio thread, so it may only be used while the mixer's
// lock is held.
struct Voice {
  std::shared_ptr<const SoundClip> clip;
  // A sound without a fixed end, such as a voice chat. If it is set, it is played instead of `clip`.
  std::shared_ptr<SoundStream> stream;
  std::size_t position = 0;  // the index of the sound's next stereo frame, which is a pair of a left and a right sample
  float volume = 1;
  bool loops = false;
  bool isPlaying = false;
  bool isLeaving = false;  // whether the sound is fading out and will then end
  float share = 1;         // the factor for the sound's volume while it fades in or out, from 0 to 1
  // Whether the sound makes room for other music: it fades out slowly and then waits where it stood.
  bool isResting = false;
  float presence = 1;  // the factor for the sound's volume while it makes room or comes back, from 0 to 1
  SoundGroup group = SoundGroup::Effects;
  using Latest = std::array<float, 256>;
  Latest latest{};  // the samples that were played last, for pictures that move with the music
};

// Mixes all playing sounds and sends the result to the sound card. Without a sound card the sounds go on silently, in
// step with the frames, so that code which waits for the end of a sound goes on, too.
class Mixer {
 public:
  static Mixer& Get();

  // Opens the sound card, if there is one.
  void Open();
  void Close() { card_.Close(); }
  // Must be called once a frame. While there is no sound card, lets the sounds go on silently. If the sound server has
  // ended or the card was pulled out, looks for another card.
  void Advance(double seconds);

  // Sets the volume of a group in decibels; -80 is silence.
  void SetGroupVolume(SoundGroup group, float decibels);
  float GroupVolume(SoundGroup group) const { return decibels_[static_cast<int>(group)]; }

  // Music and effects stay silent as long as any part of the program keeps a `Hush` object. An open microphone keeps
  // one, because it would otherwise record the game's own sounds.
  using Hush = std::shared_ptr<void>;
  Hush HushAroundMicrophone();
  bool IsMicrophoneOpen() const { return !hush_.expired(); }
  // Fades the music out. It stays silent as long as the caller keeps the returned object. Films with sound use this.
  Hush RestMusic();

  // Sets a function that hears everything the game plays. It is called on the audio thread.
  void SetListener(std::function<void(std::span<const float>)> listener);

  // The lock that must be held while a playing sound is read or changed.
  std::unique_lock<std::mutex> Lock() { return std::unique_lock(mutex_); }
  void Add(std::shared_ptr<Voice> voice);

  // Mixes the next samples of all playing sounds.
  void Mix(std::span<float> out) { Mix(out, true); }

 private:
  Hush Share(std::weak_ptr<void>& kept);
  void Mix(std::span<float> out, bool isHeard);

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
