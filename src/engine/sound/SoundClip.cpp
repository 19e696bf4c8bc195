/*
 * Turns WAV and MP3 files into stereo float samples at `SoundClip::rate`, and lets sounds with the
 * same path share them. Files that begin with RIFF go to SDL's WAV loader, others to Mp3Reader,
 * and Convert brings the result to the common format where needed. A Sound made from a file or
 * from packed bytes holds no samples until Clip calls Decode, which looks in the shared list,
 * decodes outside its lock and stores the result. ForgetUnused removes the entries that only the
 * list still holds.
 */
#include "engine/sound/SoundClip.h"

#include <SDL.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <filesystem>
#include <mutex>

#include "base/Error.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/sound/Mp3Reader.h"

namespace veloria {

namespace {

void Require(std::size_t frames, int rate, int longest) {
  if (rate < 8000 || rate > 192'000) throw Error("sound of " + std::to_string(rate) + " samples a second");
  // Whole seconds are compared, so with a limit of 900 a sound of 900.9 seconds still passes.
  if (frames / static_cast<std::size_t>(rate) > static_cast<std::size_t>(longest)) throw Error("sound is too long");
}

std::vector<float> Convert(const void* data, std::size_t bytes, SDL_AudioFormat format, int channels, int rate) {
  const std::unique_ptr<SDL_AudioStream, void (*)(SDL_AudioStream*)> stream(
      SDL_NewAudioStream(format, static_cast<Uint8>(channels), rate, AUDIO_F32SYS, 2, SoundClip::rate),
      SDL_FreeAudioStream);
  // The flush makes the stream hand out the samples that it holds back for resampling. Without it,
  // the end of the sound would be missing.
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
  // From here on the WAV data is freed however the function ends, also when Require throws.
  const std::unique_ptr<Uint8, void (*)(Uint8*)> owned(data, SDL_FreeWAV);
  // The bytes of one sample for all channels: 16 bits in stereo make 16 / 8 * 2 = 4. The lower
  // limit of 1 prevents a division by 0 in the next line.
  const std::size_t frame = std::max(1, SDL_AUDIO_BITSIZE(found.format) / 8 * found.channels);
  Require(length / frame, found.freq, longest);
  return Convert(data, length, found.format, found.channels, found.freq);
}

std::vector<float> DecodeMp3(std::string_view bytes, int longest) {
  Mp3Reader reader(bytes);
  std::vector<float> samples;
  std::vector<float> block(16384);
  // Starts as a full block so that the loop runs at least once. A block that isn't full marks the
  // end of the sound.
  std::size_t read = block.size();
  while (read == block.size()) {
    read = reader.Read(block);
    // Reserves the memory for the whole decoded sound at once, because a list that grows step by step may take twice as
    // much.
    if (samples.empty()) {
      // This has to come after the first Read, because the length and the rate are 0 before it.
      // `longest` limits the memory if the header promises too much: 900 seconds at 44,100 frames
      // are 79,380,000 floats at most.
      samples.reserve(std::min(reader.Frames(), static_cast<std::size_t>(reader.Rate()) * longest) * 2);
    }
    samples.insert(samples.end(), block.begin(), block.begin() + static_cast<std::ptrdiff_t>(read));
    // Checked after each block, so that an overlong sound is given up early. If nothing was read,
    // the rate may still be 0, and Require would complain about that instead of the damaged file.
    if (read > 0) Require(samples.size() / 2, reader.Rate(), longest);
  }
  if (samples.empty()) throw Error("MP3 sound is damaged");
  if (reader.Rate() == SoundClip::rate) return samples;
  return Convert(samples.data(), samples.size() * sizeof(float), AUDIO_F32SYS, 2, reader.Rate());
}

// Makes a sound clip from samples. Samples that aren't finite numbers are removed: they would stay in the filters of a
// microphone that hears them, and mute it until the game ends.
std::shared_ptr<const SoundClip> MakeClip(std::vector<float> samples) {
  // A zero takes the place of each such sample, so that the left and right samples after it keep
  // their turns.
  std::ranges::replace_if(samples, [](float sample) { return !std::isfinite(sample); }, 0.0f);
  auto clip = std::make_shared<SoundClip>();
  clip->samples = std::move(samples);
  return clip;
}

constexpr const char* firstMovement = "-1.mp3";

// The sounds that were already decoded, by path, so that all clips of the same file share their samples.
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
  // The order decides if several files exist: a WAV file wins over an MP3 file, and that one over
  // a first movement.
  for (const char* ending : {".wav", ".mp3", firstMovement}) {
    Sound sound;
    sound.path_ = Application::AssetsFolder() + "/sounds/" + name + ending;
    if (std::filesystem::exists(sound.path_)) return known[name] = sound;
  }
  throw Error("there is no sound " + name);
}

Sound Sound::Packed(std::string bytes) {
  // Atomic because several threads may ask for numbers at once. Two packed sounds with the same
  // number would share one entry in the list of decoded clips.
  static std::atomic<int> count = 0;
  Sound sound;
  sound.path_ = std::to_string(++count);
  sound.packed_ = std::make_shared<const std::string>(std::move(bytes));
  return sound;
}

std::vector<Tune> Sound::Movements() const {
  if (packed_) return packed_->starts_with("RIFF") ? std::vector<Tune>() : std::vector{Tune(*packed_)};
  if (!path_.ends_with(".mp3")) return {};
  if (!path_.ends_with(firstMovement)) return {Tune::At(path_)};
  const std::string name = path_.substr(0, path_.size() - std::string_view(firstMovement).size());
  std::vector<Tune> movements;
  // The path "theme-1.mp3" gives the name "theme", and then theme-1.mp3, theme-2.mp3 and so on are
  // taken until a file is missing. A file after a gap isn't found.
  const auto next = [&] { return name + "-" + std::to_string(movements.size() + 1) + ".mp3"; };
  while (std::filesystem::exists(next())) movements.push_back(Tune::At(next()));
  return movements;
}

void Sound::ForgetUnused() {
  Decoded& decoded = Decoded::Get();
  const std::scoped_lock lock(decoded.mutex);
  // A count of 1 means that only this list holds the clip.
  std::erase_if(decoded.clips, [](const auto& entry) { return entry.second.use_count() <= 1; });
}

const std::shared_ptr<const SoundClip>& Sound::Clip() const {
  // Decode gives null while a browser is still loading the file, so the next call tries again.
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
  // Other threads can use the list while this one reads and decodes. If two threads decode the
  // same sound, try_emplace keeps the clip that was stored first, and both return that one.
  lock.unlock();
  const std::optional<std::string> file = packed_ ? *packed_ : ReadFile(path_);
  // A browser loads sounds after the first page. Until then their files are empty, and they are silent.
  if (file && file->empty()) return nullptr;
  auto clip = SoundClip::Decode(file.value_or(""));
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
