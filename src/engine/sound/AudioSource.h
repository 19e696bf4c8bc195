#pragma once

#include "engine/Component.h"
#include "engine/sound/Mixer.h"

namespace veloria {

// Plays one sound at a time that can be followed and stopped, and any number of short ones over it.
class AudioSource : public Component {
 public:
  Sound clip;
  float volume = 1;
  bool loops = false;
  SoundGroup group = SoundGroup::Effects;
  bool playsOnStart = false;

  AudioSource() = default;
  // A copy starts silent.
  AudioSource(const AudioSource& other);
  ~AudioSource() override;

  void Play();  // from the beginning
  void Pause();
  void Resume();
  void Stop();
  void PlayOneShot(const Sound& sound, float soundVolume = 1);

  // True also while a short sound plays over the clip.
  bool IsPlaying() const;
  // In seconds. After a sound ended by itself it stays at the end; after Stop it is 0.
  float Position() const;
  void SetPosition(float seconds);

  void Start() override;
  void LateUpdate() override;
  void OnDisable() override { Stop(); }
  static void Describe(Type& type);

 private:
  std::shared_ptr<Voice> voice_ = std::make_shared<Voice>();
  std::vector<std::shared_ptr<Voice>> shots_;
};

}  // namespace veloria
