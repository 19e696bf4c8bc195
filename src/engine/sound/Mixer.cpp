/*
 * Adds up all playing voices into one stereo signal, which the sound card requests through `Fill`.
 * While no card is open, `Advance` calls the same `Mix` with the elapsed time and throws the
 * result away. For each voice, `Mix` decides whether it waits, ends or is read, then applies two
 * separate fades and the gain of its group. One mutex guards the voices, group volumes and
 * listener.
 */
#include "engine/sound/Mixer.h"

#include <SDL.h>

#include "base/Log.h"

namespace veloria {

namespace {

constexpr float silence = -80;

void Fill(void* mixer, Uint8* bytes, int length) {
  static_cast<Mixer*>(mixer)->Mix({reinterpret_cast<float*>(bytes), static_cast<std::size_t>(length) / sizeof(float)});
}

// Reads the next samples of a sound. Gives fewer than wanted when the sound ends.
std::size_t Read(Voice& voice, std::span<float> out, bool isHeard) {
  if (voice.stream) {
    // A stream always counts as having filled `out`, even if it wasn't read or had too few
    // samples, so it never ends by itself.
    std::ranges::fill(out, 0.0f);
    if (isHeard || !voice.stream->CanWait()) voice.stream->Read(out);
    voice.position += out.size() / 2;
    return out.size();
  }
  const std::vector<float>& samples = voice.clip->samples;
  std::size_t done = 0;
  while (done < out.size()) {
    // The position counts frames of two samples. A looping clip of 3 frames fills 8 samples with
    // its 6 samples and then its first 2, which leaves the position at 1.
    const std::size_t from = voice.position * 2;
    const std::size_t count = std::min(out.size() - done, samples.size() - std::min(from, samples.size()));
    std::copy_n(samples.begin() + static_cast<std::ptrdiff_t>(std::min(from, samples.size())), count,
                out.begin() + static_cast<std::ptrdiff_t>(done));
    done += count;
    voice.position += count / 2;
    if (voice.position * 2 < samples.size()) continue;
    // An empty clip must end even if it loops, since otherwise this loop would never finish.
    if (!voice.loops || samples.empty()) {
      voice.isPlaying = false;
      break;
    }
    voice.position = 0;
  }
  return done;
}

// How many seconds a sound takes to become silent, and to be heard again. A wave that breaks off in its middle makes a
// crack, so no sound ends at once. Music that makes room for other music takes its time.
constexpr float briefly = 0.04f, slowly = 1.5f;

void Fade(std::span<float> samples, float& share, float goal, float seconds) {
  const float step = 1 / (seconds * SoundClip::rate);
  if (share == 1 && goal == 1) return;
  for (std::size_t i = 0; i < samples.size(); i += 2) {
    // Moves `share` towards the goal by at most one step and lands on it exactly: from 0.05 with a
    // step of 0.1, a goal of 0 gives 0. `Mix` relies on this when it compares with 0. Both samples
    // of a frame get the same factor.
    share = std::clamp(goal, share - step, share + step);
    samples[i] *= share;
    samples[i + 1] *= share;
  }
}

}  // namespace

Mixer& Mixer::Get() {
  static Mixer mixer;
  return mixer;
}

void Mixer::Open() {
  if (card_.IsOpen()) return;
  if (card_.Open({.rate = SoundClip::rate, .channels = 2, .callback = Fill, .owner = this})) return;
  log::Warning(std::string("The game is silent, since it finds no sound card (") + SDL_GetError() +
               "). It is heard as soon as you plug one in or start the sound server.");
}

void Mixer::Advance(double seconds) {
  card_.KeepOpen();
  if (card_.IsOpen()) return;
  silentFrames_ += seconds * SoundClip::rate;
  const auto frames = static_cast<std::size_t>(silentFrames_);
  // Keeps the fraction for the next call, so that the sounds don't fall behind: of 735.6 frames,
  // 735 are mixed now and 0.6 is carried over.
  silentFrames_ -= static_cast<double>(frames);
  std::vector<float> unheard(frames * 2);
  Mix(unheard, false);
}

void Mixer::SetGroupVolume(SoundGroup group, float decibels) {
  const auto lock = Lock();
  decibels_[static_cast<int>(group)] = decibels;
  // -20 decibels give a factor of 0.1. At -80 the formula would still give 0.0001, so silence is
  // set to 0 outright.
  gains_[static_cast<int>(group)] = decibels <= silence ? 0 : std::pow(10.0f, decibels / 20);
}

Mixer::Hush Mixer::Share(std::weak_ptr<void>& kept) {
  const auto lock = Lock();
  Hush hush = kept.lock();
  // The object's content means nothing; only its existence counts. All callers share one object,
  // and the weak pointer expires when the last of them lets go.
  if (!hush) kept = hush = std::make_shared<char>();
  return hush;
}

Mixer::Hush Mixer::HushAroundMicrophone() { return Share(hush_); }
Mixer::Hush Mixer::RestMusic() { return Share(rest_); }

void Mixer::SetListener(std::function<void(std::span<const float>)> listener) {
  const auto lock = Lock();
  listener_ = std::move(listener);
}

void Mixer::Add(std::shared_ptr<Voice> voice) {
  const auto lock = Lock();
  // A voice that was in the list twice would be read twice in each mix and so play at double
  // speed.
  if (std::find(voices_.begin(), voices_.end(), voice) == voices_.end()) voices_.push_back(std::move(voice));
}

void Mixer::Mix(std::span<float> out, bool isHeard) {
  std::fill(out.begin(), out.end(), 0.0f);
  const auto lock = Lock();
  voiceSamples_.resize(out.size());
  const bool isHushed = !hush_.expired(), rests = !rest_.expired();
  for (const auto& voice : voices_) {
    if (!voice->isPlaying || (!voice->clip && !voice->stream)) continue;
    const bool isFading = voice->isLeaving || (rests && voice->group == SoundGroup::Music);
    const bool isSilent = isFading && (voice->share == 0 || voice->position == 0);
    // Music that nobody hears needn't fade out to make room.
    if (voice->isResting && (isSilent || voice->position == 0)) voice->presence = 0;
    if (isSilent || (voice->isResting && voice->presence == 0)) {
      // A leaving voice ends here. A waiting one stays in the list with its position unchanged, so
      // it later goes on from there.
      voice->isPlaying = !voice->isLeaving;
      continue;
    }
    const bool isUnheard = isFading || (isHushed && voice->group != SoundGroup::People);
    // A sound that begins while the microphone is open starts at 0, because fading out from 1
    // would let its beginning be heard. It is still read, so its position moves on in silence.
    if (isUnheard && voice->position == 0) voice->share = 0;
    const float gain = voice->volume * gains_[static_cast<int>(voice->group)];
    const std::size_t count = Read(*voice, voiceSamples_, gain > 0 && (isHeard || listener_));
    // These samples are taken before the fades and the gain, so they don't depend on the volume. A
    // shorter rest at a sound's end leaves the previous ones in place.
    if (count >= voice->latest.size()) {
      std::ranges::copy(std::span(voiceSamples_).subspan(count - voice->latest.size(), voice->latest.size()),
                        voice->latest.begin());
    }
    const std::span samples = std::span(voiceSamples_).first(count);
    Fade(samples, voice->share, isUnheard ? 0 : 1, briefly);
    Fade(samples, voice->presence, voice->isResting ? 0 : 1, slowly);
    for (std::size_t i = 0; i < count; ++i) out[i] += voiceSamples_[i] * gain;
  }
  std::erase_if(voices_, [](const auto& voice) { return !voice->isPlaying; });
  // Limits the sum of many loud sounds by a smooth curve. Simply cutting off the peaks would be heard as distortion.
  for (float& sample : out) {
    const float size = std::abs(sample);
    // Sizes up to 0.8 stay as they are, and larger ones approach 1: a size of 1 becomes about
    // 0.95.
    if (size > 0.8f) sample = std::copysign(0.8f + 0.2f * std::tanh((size - 0.8f) / 0.2f), sample);
  }
  // The lock is still held here, so the listener must not call anything that takes it, such as
  // `Add` or `SetListener`.
  if (listener_) listener_(out);
}

}  // namespace veloria
