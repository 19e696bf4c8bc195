#pragma once

#include "engine/Component.h"
#include "engine/sound/Mixer.h"

namespace veloria {

// Plays one sound at a time that can be followed and stopped, and any number of short ones over it.
class AudioSource : public Component {
 public:
  Sound clip;
  float volume = 1;
  float gain = 1;  // how loud the source is at the full volume
  bool loops = false;
  SoundGroup group = SoundGroup::Effects;
  bool playsOnStart = false;

  AudioSource();
  // A copy of a source begins silent.
  AudioSource(const AudioSource& other);
  ~AudioSource() override;

  void Play();  // plays from the beginning
  void Pause();
  void Stop();
  // Plays a short sound. If the same sound is played several times at once, it is heard only once, because more would
  // only be louder.
  void PlayOneShot(const Sound& sound, float soundVolume = 1);
  // Whether any source has begun a short sound in this frame.
  static bool HasAnyShotNow();

  // Whether the clip or any short sound is playing.
  bool IsPlaying() const;
  // The part of the clip that was played last. Left and right samples alternate.
  Voice::Latest Latest() const;
  // The position of the clip in seconds. It stays at the clip's end when the sound has ended by itself, and is 0 after
  // `Stop`.
  float Position() const;

  void Start() override;
  void LateUpdate() override;
  void OnDisable() override { Stop(); }
  static void Describe(Type& type);

 private:
  void Follow();
  void Leave();
  bool HasJustBegun(const SoundClip& sound) const;

  static inline std::int64_t lastShot_ = -1;  // the frame in which any source last began a short sound
  std::shared_ptr<Voice> voice_ = std::make_shared<Voice>();
  std::vector<std::shared_ptr<Voice>> shots_;
};

}  // namespace veloria
