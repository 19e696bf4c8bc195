#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Fields.h"

namespace veloria {

// Decoded sound: 44,100 stereo frames a second, left and right by turns.
class SoundClip {
 public:
  static constexpr int rate = 44100;

  // Reads WAV or MP3; throws Error for anything else, and for what lasts longer than so many seconds, before it takes
  // time and memory. May run on any thread.
  static std::shared_ptr<const SoundClip> Decode(std::string_view bytes, int longest = 900);
  static std::shared_ptr<const SoundClip> FromSamples(const std::vector<float>& samples, int channels, int rate);

  std::size_t Frames() const { return samples.size() / 2; }
  float Length() const { return static_cast<float>(Frames()) / rate; }

  std::vector<float> samples;
};

// A sound by its name in assets/sounds, without the ending, or one from a pack; decoded when first needed, then kept.
class Sound {
 public:
  Sound() = default;
  Sound(std::shared_ptr<const SoundClip> clip) : clip_(std::move(clip)) {}
  // Music may be in several movements, "NAME-1.mp3" and so on. Throws Error when there is no such file.
  static Sound Named(const std::string& name);
  // Its file as it was read. May be called on any thread.
  static Sound Packed(std::string bytes);
  // Frees the decoded samples that nobody holds now; they are decoded again when needed.
  static void ForgetUnused();

  // Null for an empty sound.
  const std::shared_ptr<const SoundClip>& Clip() const;
  bool IsDecoded() const;
  // Its files as they are, for who decodes them while they play; none of what isn't MP3.
  std::vector<std::string> Movements() const;
  explicit operator bool() const { return clip_ || !path_.empty(); }
  // By name; whether one of them is decoded already makes no difference.
  bool operator==(const Sound& other) const { return path_ == other.path_ && (!path_.empty() || clip_ == other.clip_); }

 private:
  std::shared_ptr<const SoundClip> Decode() const;

  std::string path_;                           // of a packed one a number of its own
  std::shared_ptr<const std::string> packed_;  // null: it lies at its path
  mutable std::shared_ptr<const SoundClip> clip_;
};

void ReadField(const FieldContext& context, const std::string* text, Sound& value);

}  // namespace veloria
