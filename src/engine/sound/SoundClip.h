#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Fields.h"
#include "engine/sound/Tune.h"

namespace veloria {

// Decoded sound: 44,100 stereo frames a second, left and right by turns.
class SoundClip {
 public:
  static constexpr int rate = 44100;

  // Decodes a WAV or MP3 file, on any thread. Throws Error for files of other formats, and for sounds that last longer
  // than `longest` seconds, before they take time and memory.
  static std::shared_ptr<const SoundClip> Decode(std::string_view bytes, int longest = 900);
  static std::shared_ptr<const SoundClip> FromSamples(const std::vector<float>& samples, int channels, int rate);

  std::size_t Frames() const { return samples.size() / 2; }
  float Length() const { return static_cast<float>(Frames()) / rate; }

  std::vector<float> samples;
};

// A sound of the game, found by its name in assets/sounds (without the ending), or one from a content pack. It is
// decoded when it is first needed, and then kept.
class Sound {
 public:
  Sound() = default;
  Sound(std::shared_ptr<const SoundClip> clip) : clip_(std::move(clip)) {}
  // Finds a sound by its name. Music may consist of several movements, in the files "NAME-1.mp3" and so on. Throws
  // Error if there is no such file.
  static Sound Named(const std::string& name);
  // Makes a sound from the contents of a WAV or MP3 file. May be called on any thread.
  static Sound Packed(std::string bytes);
  // Frees the decoded samples of all sounds that nobody uses now. They are decoded again when they are needed.
  static void ForgetUnused();

  // The decoded samples of the sound, or null if there is no sound.
  const std::shared_ptr<const SoundClip>& Clip() const;
  bool IsDecoded() const;
  // The sound's MP3 files, for callers that decode them while they play. The list is empty for sounds of other formats.
  std::vector<Tune> Movements() const;
  explicit operator bool() const { return clip_ || !path_.empty(); }
  // Two sounds are equal if they have the same name, whether they are already decoded or not.
  bool operator==(const Sound& other) const { return path_ == other.path_ && (!path_.empty() || clip_ == other.clip_); }

 private:
  std::shared_ptr<const SoundClip> Decode() const;

  std::string path_;                           // the path of the sound's file; for a sound from a pack, a unique number
  std::shared_ptr<const std::string> packed_;  // the bytes of the sound's file, or null if the file lies at `path_`
  mutable std::shared_ptr<const SoundClip> clip_;
};

void ReadField(const FieldContext& context, const std::string* text, Sound& value);

}  // namespace veloria
