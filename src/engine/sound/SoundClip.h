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

  // Decodes a WAV or MP3 file, on any thread. Throws Error for other files, and for sounds that last longer than
  // `longest` seconds, before they take time and memory.
  static std::shared_ptr<const SoundClip> Decode(std::string_view bytes, int longest = 900);
  static std::shared_ptr<const SoundClip> FromSamples(const std::vector<float>& samples, int channels, int rate);

  std::size_t Frames() const { return samples.size() / 2; }
  float Length() const { return static_cast<float>(Frames()) / rate; }

  std::vector<float> samples;
};

// A sound, found by its name in assets/sounds (without the ending), or one from a pack. It is decoded when it is first
// needed, then kept.
class Sound {
 public:
  Sound() = default;
  Sound(std::shared_ptr<const SoundClip> clip) : clip_(std::move(clip)) {}
  // Music may be in several movements, "NAME-1.mp3" and so on. Throws Error when there is no such file.
  static Sound Named(const std::string& name);
  // A sound from the bytes of its file. May be called on any thread.
  static Sound Packed(std::string bytes);
  // Frees the decoded samples that nobody uses now; they are decoded again when needed.
  static void ForgetUnused();

  // The decoded sound; null for an empty one.
  const std::shared_ptr<const SoundClip>& Clip() const;
  bool IsDecoded() const;
  // Its files as they are, for who decodes them while they play; none of what isn't MP3.
  std::vector<std::string> Movements() const;
  explicit operator bool() const { return clip_ || !path_.empty(); }
  // Sounds are the same if their names are, whether one of them is decoded already or not.
  bool operator==(const Sound& other) const { return path_ == other.path_ && (!path_.empty() || clip_ == other.clip_); }

 private:
  std::shared_ptr<const SoundClip> Decode() const;

  std::string path_;                           // for a sound from a pack, a number of its own
  std::shared_ptr<const std::string> packed_;  // null when the file lies at its path
  mutable std::shared_ptr<const SoundClip> clip_;
};

void ReadField(const FieldContext& context, const std::string* text, Sound& value);

}  // namespace veloria
