#pragma once

#include "engine/Component.h"
#include "engine/sound/Mixer.h"

namespace veloria {

// Plays one long sound, which can be stopped and whose position is known, and any number of short ones at the same
// time.
class AudioSource : public Component {
 public:
  Sound clip;
  float volume = 1;
  float gain = 1;  // how loud this audio source is when its `volume` is 1
  bool loops = false;
  SoundGroup group = SoundGroup::Effects;
  // Whether the clip makes room for other music: it fades out slowly, and later goes on where it stood.
  bool isResting = false;

  AudioSource();
  // Copies an audio source with its settings. The copy doesn't play anything yet, even if the original does.
  AudioSource(const AudioSource& other);
  ~AudioSource() override;

  void Play();  // plays the audio source's clip from the beginning
  // Plays a sound without a fixed end instead of the clip.
  void PlayStream(std::shared_ptr<SoundStream> stream);
  void Pause();
  void Stop();
  // Plays a short sound. If the same sound is played several times at once, it is heard only once, because more would
  // only be louder.
  void PlayOneShot(const Sound& sound, float soundVolume = 1);
  // Whether any audio source in the game has begun to play a short sound in this frame.
  static bool HasAnyShotNow();

  // Whether the source's clip or any of its short sounds is playing.
  bool IsPlaying() const;
  // Whether the clip has made room for other music and is silent now.
  bool HasMadeRoom() const;
  // The part of the clip that was played last, as samples. Left and right samples alternate.
  Voice::Latest Latest() const;
  // The playing position within the clip, in seconds. It stays at the clip's end when the sound has ended by itself,
  // and is 0 after `Stop`.
  float Position() const;

  void LateUpdate() override;
  void OnDisable() override { Stop(); }
  static void Describe(Type& type);

 private:
  void Begin(std::shared_ptr<const SoundClip> whole, std::shared_ptr<SoundStream> stream);
  void Follow();
  void Leave();
  bool HasJustBegun(const SoundClip& sound) const;

  static inline std::int64_t lastShot_ = -1;  // the number of the frame in which any source last began a short sound
  std::shared_ptr<Voice> voice_ = std::make_shared<Voice>();
  std::vector<std::shared_ptr<Voice>> shots_;
};

}  // namespace veloria
