#include "engine/sound/AudioSource.h"

#include "engine/Describe.h"

namespace veloria {

VELORIA_COMPONENT(AudioSource)

void AudioSource::Describe(Type& type) {
  VELORIA_FIELDS(AudioSource, clip, volume, loops, group, playsOnStart);
  VELORIA_OPERATIONS(AudioSource, Play, Stop);
}

AudioSource::AudioSource(const AudioSource& other)
    : Component(other),
      clip(other.clip),
      volume(other.volume),
      loops(other.loops),
      group(other.group),
      playsOnStart(other.playsOnStart) {}

AudioSource::~AudioSource() { Stop(); }

void AudioSource::Start() {
  if (playsOnStart) Play();
}

void AudioSource::Play() {
  {
    const auto lock = Mixer::Get().Lock();
    voice_->clip = clip.Clip();
    voice_->position = 0;
    voice_->isPlaying = voice_->clip != nullptr;
    voice_->volume = volume;
    voice_->loops = loops;
    voice_->group = group;
  }
  Mixer::Get().Add(voice_);
}

void AudioSource::Pause() {
  const auto lock = Mixer::Get().Lock();
  voice_->isPlaying = false;
}

void AudioSource::Resume() {
  {
    const auto lock = Mixer::Get().Lock();
    voice_->isPlaying = voice_->clip != nullptr;
  }
  Mixer::Get().Add(voice_);
}

void AudioSource::Stop() {
  const auto lock = Mixer::Get().Lock();
  voice_->isPlaying = false;
  voice_->position = 0;
  for (const auto& shot : shots_) shot->isPlaying = false;
  shots_.clear();
}

void AudioSource::PlayOneShot(const Sound& sound, float soundVolume) {
  if (!sound.Clip()) return;
  auto shot = std::make_shared<Voice>();
  shot->clip = sound.Clip();
  shot->volume = volume * soundVolume;
  shot->group = group;
  shot->isPlaying = true;
  Mixer::Get().Add(shot);
  shots_.push_back(std::move(shot));
}

bool AudioSource::IsPlaying() const {
  const auto lock = Mixer::Get().Lock();
  return voice_->isPlaying ||
         std::any_of(shots_.begin(), shots_.end(), [](const auto& shot) { return shot->isPlaying; });
}

float AudioSource::Position() const {
  const auto lock = Mixer::Get().Lock();
  return static_cast<float>(voice_->position) / SoundClip::rate;
}

void AudioSource::SetPosition(float seconds) {
  const auto lock = Mixer::Get().Lock();
  const std::size_t last = voice_->clip ? voice_->clip->Frames() : 0;
  voice_->position = std::min(last, static_cast<std::size_t>(std::max(0.0f, seconds) * SoundClip::rate));
}

void AudioSource::LateUpdate() {
  const auto lock = Mixer::Get().Lock();
  voice_->volume = volume;
  voice_->loops = loops;
  voice_->group = group;
  std::erase_if(shots_, [](const auto& shot) { return !shot->isPlaying; });
}

}  // namespace veloria
