#include "engine/sound/SoundClip.h"

#include <SDL.h>
#include <mpg123.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <filesystem>
#include <mutex>

#include "base/Error.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"

namespace veloria {

namespace {

void Require(std::size_t frames, int rate, int longest) {
  if (rate < 8000 || rate > 192'000) throw Error("sound of " + std::to_string(rate) + " samples a second");
  if (frames / static_cast<std::size_t>(rate) > static_cast<std::size_t>(longest)) throw Error("sound is too long");
}

std::vector<float> Convert(const void* data, std::size_t bytes, SDL_AudioFormat format, int channels, int rate) {
  const std::unique_ptr<SDL_AudioStream, void (*)(SDL_AudioStream*)> stream(
      SDL_NewAudioStream(format, static_cast<Uint8>(channels), rate, AUDIO_F32SYS, 2, SoundClip::rate),
      SDL_FreeAudioStream);
  if (!stream || SDL_AudioStreamPut(stream.get(), data, static_cast<int>(bytes)) != 0 ||
      SDL_AudioStreamFlush(stream.get()) != 0) {
    throw Error(std::string("sound can't be converted: ") + SDL_GetError());
  }
  std::vector<float> samples(static_cast<std::size_t>(SDL_AudioStreamAvailable(stream.get())) / sizeof(float));
  SDL_AudioStreamGet(stream.get(), samples.data(), static_cast<int>(samples.size() * sizeof(float)));
  return samples;
}

std::vector<float> DecodeWav(std::string_view bytes, int longest) {
  SDL_AudioSpec found{};
  Uint8* data = nullptr;
  Uint32 length = 0;
  if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1, &found, &data, &length)) {
    throw Error(std::string("WAV sound is damaged: ") + SDL_GetError());
  }
  const std::unique_ptr<Uint8, void (*)(Uint8*)> owned(data, SDL_FreeWAV);
  const std::size_t frame = std::max(1, SDL_AUDIO_BITSIZE(found.format) / 8 * found.channels);
  Require(length / frame, found.freq, longest);
  return Convert(data, length, found.format, found.channels, found.freq);
}

std::vector<float> DecodeMp3(std::string_view bytes, int longest) {
  static const bool isReady = mpg123_init() == MPG123_OK;
  int error = 0;
  const std::unique_ptr<mpg123_handle, void (*)(mpg123_handle*)> decoder(
      isReady ? mpg123_new(nullptr, &error) : nullptr, mpg123_delete);
  if (!decoder) throw Error("the MP3 decoder can't start");
  mpg123_param(decoder.get(), MPG123_ADD_FLAGS, MPG123_QUIET | MPG123_FORCE_STEREO | MPG123_FORCE_FLOAT, 0);
  mpg123_open_feed(decoder.get());
  mpg123_feed(decoder.get(), reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
  std::vector<float> samples;
  std::vector<float> block(16384);
  long rate = 0;
  int channels = 0;
  int encoding = 0;
  int result = MPG123_OK;
  while (result == MPG123_OK || result == MPG123_NEW_FORMAT) {
    std::size_t done = 0;
    result =
        mpg123_read(decoder.get(), reinterpret_cast<unsigned char*>(block.data()), block.size() * sizeof(float), &done);
    if (rate == 0 && mpg123_getformat(decoder.get(), &rate, &channels, &encoding) == MPG123_OK) {
      // Growing bit by bit would take twice the memory. What the file tells of its length may be wrong.
      const off_t frames = std::clamp<off_t>(mpg123_length(decoder.get()), 0, static_cast<off_t>(rate) * longest);
      samples.reserve(static_cast<std::size_t>(frames) * 2);
    }
    samples.insert(samples.end(), block.begin(), block.begin() + static_cast<std::ptrdiff_t>(done / sizeof(float)));
    if (rate != 0) Require(samples.size() / 2, static_cast<int>(rate), longest);
  }
  if (samples.empty() || mpg123_getformat(decoder.get(), &rate, &channels, &encoding) != MPG123_OK) {
    throw Error("MP3 sound is damaged");
  }
  if (rate == SoundClip::rate && channels == 2) return samples;
  return Convert(samples.data(), samples.size() * sizeof(float), AUDIO_F32SYS, channels, static_cast<int>(rate));
}

// What isn't a finite number would stay in the filters of the microphone that hears it, and mute that for good.
std::shared_ptr<const SoundClip> MakeClip(std::vector<float> samples) {
  std::ranges::replace_if(samples, [](float sample) { return !std::isfinite(sample); }, 0.0f);
  auto clip = std::make_shared<SoundClip>();
  clip->samples = std::move(samples);
  return clip;
}

// By path, so that all sounds of one name share the samples.
struct Decoded {
  std::mutex mutex;
  std::unordered_map<std::string, std::shared_ptr<const SoundClip>> clips;

  static Decoded& Get() {
    static Decoded decoded;
    return decoded;
  }
};

}  // namespace

std::shared_ptr<const SoundClip> SoundClip::Decode(std::string_view bytes, int longest) {
  return MakeClip(bytes.starts_with("RIFF") ? DecodeWav(bytes, longest) : DecodeMp3(bytes, longest));
}

std::shared_ptr<const SoundClip> SoundClip::FromSamples(const std::vector<float>& samples, int channels, int rate) {
  return MakeClip(Convert(samples.data(), samples.size() * sizeof(float), AUDIO_F32SYS, channels, rate));
}

Sound Sound::Named(const std::string& name) {
  static std::unordered_map<std::string, Sound> known;
  const auto found = known.find(name);
  if (found != known.end()) return found->second;
  for (const char* ending : {".wav", ".mp3"}) {
    Sound sound;
    sound.path_ = Application::AssetsFolder() + "/sounds/" + name + ending;
    if (std::filesystem::exists(sound.path_)) return known[name] = sound;
  }
  throw Error("there is no sound " + name);
}

Sound Sound::Packed(std::string bytes) {
  static std::atomic<int> count = 0;
  Sound sound;
  sound.path_ = std::to_string(++count);
  sound.packed_ = std::make_shared<const std::string>(std::move(bytes));
  return sound;
}

void Sound::ForgetUnused() {
  Decoded& decoded = Decoded::Get();
  const std::scoped_lock lock(decoded.mutex);
  std::erase_if(decoded.clips, [](const auto& entry) { return entry.second.use_count() <= 1; });
}

const std::shared_ptr<const SoundClip>& Sound::Clip() const {
  if (!clip_ && !path_.empty()) clip_ = Decode();
  return clip_;
}

bool Sound::IsDecoded() const {
  Decoded& decoded = Decoded::Get();
  const std::scoped_lock lock(decoded.mutex);
  return clip_ || path_.empty() || decoded.clips.contains(path_);
}

std::shared_ptr<const SoundClip> Sound::Decode() const {
  Decoded& decoded = Decoded::Get();
  std::unique_lock lock(decoded.mutex);
  if (const auto found = decoded.clips.find(path_); found != decoded.clips.end()) return found->second;
  lock.unlock();
  auto clip = SoundClip::Decode(packed_ ? *packed_ : ReadFile(path_).value_or(""));
  lock.lock();
  return decoded.clips.try_emplace(path_, std::move(clip)).first->second;
}

void ReadField(const FieldContext& context, const std::string* text, Sound& value) {
  if (!text) return;
  try {
    value = Sound::Named(*text);
  } catch (const Error& error) {
    context.Fail(error.what());
  }
}

}  // namespace veloria
