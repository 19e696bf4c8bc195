/*
 * Starts and steers sounds through `Voice` objects that it shares with the mixer. One voice stands
 * for the long sound and is replaced whenever another begins, while each short sound gets a voice
 * of its own. Changed fields reach the long sound's voice only through `Follow`, when it begins
 * and in `LateUpdate`. The mixer's mutex can't be locked twice by one thread, so no method here
 * calls another one that locks while it holds the lock itself.
 */
#include "engine/sound/AudioSource.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/sound/Song.h"

namespace veloria {

VELORIA_COMPONENT(AudioSource)

void AudioSource::Describe(Type& type) {
  VELORIA_FIELDS(AudioSource, clip, volume, gain, loops, group);
  VELORIA_OPERATIONS(AudioSource, Play, Stop);
}

AudioSource::AudioSource() = default;

// The voices aren't copied. The new source gets a fresh `voice_`, so stopping one source doesn't
// end the other's sound.
AudioSource::AudioSource(const AudioSource& other)
    : Component(other),
      clip(other.clip),
      volume(other.volume),
      gain(other.gain),
      loops(other.loops),
      group(other.group) {}

AudioSource::~AudioSource() { Stop(); }

void AudioSource::Play() {
  if (group == SoundGroup::Music && loops) {
    std::vector<Tune> movements = clip.Movements();
    if (!movements.empty()) return PlayStream(std::make_shared<Song>(std::move(movements)));
  }
  Begin(clip.Clip(), nullptr);
}

void AudioSource::PlayStream(std::shared_ptr<SoundStream> stream) { Begin(nullptr, std::move(stream)); }

void AudioSource::Begin(std::shared_ptr<const SoundClip> whole, std::shared_ptr<SoundStream> stream) {
  Leave();
  {
    const auto lock = Mixer::Get().Lock();
    // This must be worked out before the moves below empty both pointers. Without a clip or stream
    // the voice counts as not playing, and the mixer drops it again.
    voice_->isPlaying = whole || stream;
    voice_->clip = std::move(whole);
    voice_->stream = std::move(stream);
    Follow();
  }
  Mixer::Get().Add(voice_);
}

void AudioSource::Follow() {
  voice_->volume = volume * gain;
  voice_->loops = loops;
  voice_->group = group;
  voice_->isResting = isResting;
}

void AudioSource::Pause() {
  const auto lock = Mixer::Get().Lock();
  voice_->isPlaying = false;
}

void AudioSource::Stop() {
  Leave();
  const auto lock = Mixer::Get().Lock();
  for (const auto& shot : shots_) shot->isLeaving = true;
  shots_.clear();
}

// Lets the sound that is playing now fade out, while this audio source can already begin another sound.
void AudioSource::Leave() {
  const auto lock = Mixer::Get().Lock();
  voice_->isLeaving = true;
  // The mixer still holds the old voice and fades it out. The new one starts at position 0 with a
  // full `share`.
  voice_ = std::make_shared<Voice>();
}

bool AudioSource::HasJustBegun(const SoundClip& sound) const {
  // Positions count stereo frames, so this is 30 ms of sound.
  constexpr std::size_t together = SoundClip::rate * 3 / 100;
  const auto lock = Mixer::Get().Lock();
  return std::ranges::any_of(shots_,
                             [&](const auto& shot) { return shot->clip.get() == &sound && shot->position < together; });
}

void AudioSource::PlayOneShot(const Sound& sound, float soundVolume) {
  if (!sound.Clip()) return;
  // A repeat that is dropped below still counts as a short sound of this frame.
  lastShot_ = Time::Frame();
  if (HasJustBegun(*sound.Clip())) return;
  auto shot = std::make_shared<Voice>();
  shot->clip = sound.Clip();
  // The volume is fixed here, since `Follow` changes only `voice_`.
  shot->volume = volume * gain * soundVolume;
  shot->group = group;
  shot->isPlaying = true;
  Mixer::Get().Add(shot);
  shots_.push_back(std::move(shot));
}

bool AudioSource::HasAnyShotNow() { return lastShot_ == Time::Frame(); }

bool AudioSource::IsPlaying() const {
  const auto lock = Mixer::Get().Lock();
  return voice_->isPlaying ||
         std::any_of(shots_.begin(), shots_.end(), [](const auto& shot) { return shot->isPlaying; });
}

bool AudioSource::HasMadeRoom() const {
  const auto lock = Mixer::Get().Lock();
  return voice_->isResting && voice_->presence == 0;
}

Voice::Latest AudioSource::Latest() const {
  const auto lock = Mixer::Get().Lock();
  return voice_->isPlaying ? voice_->latest : Voice::Latest();
}

float AudioSource::Position() const {
  const auto lock = Mixer::Get().Lock();
  return static_cast<float>(voice_->position) / SoundClip::rate;
}

void AudioSource::LateUpdate() {
  const auto lock = Mixer::Get().Lock();
  Follow();
  std::erase_if(shots_, [](const auto& shot) { return !shot->isPlaying; });
}

}  // namespace veloria
