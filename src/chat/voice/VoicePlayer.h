#pragma once

#include <map>

#include "engine/Component.h"
#include "engine/draw/Picture.h"
#include "engine/sound/Mixer.h"

namespace veloria {

class AudioSource;
class Image;
class RawImage;
class Text;
class Worker;

// Downloads and plays the voice messages of all chats. Only one plays at a time, and the game's music pauses meanwhile.
// Downloaded messages are kept until the game is closed.
class VoicePlayer : public Component {
 public:
  static inline Ref<VoicePlayer> instance;

  VoicePlayer();
  ~VoicePlayer() override;

  enum class State { Absent, Loading, Ready, Playing };
  struct Clip {
    Sound sound;
    Picture waves;
    float progress = 0;
  };
  State StateOf(const std::string& objectId) const;
  // Returns the voice message with this id, or null if its download has never begun.
  const Clip* Find(const std::string& objectId) const;
  void Download(const std::string& objectId, const std::string& bucketId);
  // Keeps a voice message that the player has recorded themselves, so that it needn't be downloaded to be played.
  void Keep(const std::string& objectId, const std::string& bytes);
  void Play(const std::string& objectId);
  void Pause();
  int Position() const;  // how many whole seconds of the present voice message have been played

  void Update() override;
  static void Describe(Type& type);

 private:
  void Unpack(const std::string& objectId, const std::string& bytes);
  void Fail(const std::string& objectId, const std::string& problem);

  std::map<std::string, Clip> clips_;
  std::string playing_;
  Ref<AudioSource> playerAudioSource_;
  Mixer::Hush music_;
  std::unique_ptr<Worker> worker_;  // unpacks downloaded voice messages outside the main thread
};

// The part of a chat message that plays its recording.
class VoiceMessage : public Component {
 public:
  void SetData(const std::string& objectId, const std::string& bucketId, int seconds);
  // Called when the player taps the recording: downloads, plays or stops it.
  void Press();
  void Stop();

  void Update() override { ShowState(); }
  static void Describe(Type& type);

 private:
  void ShowState();

  std::string objectId_;
  std::string bucketId_;
  int seconds_ = 0;
  Ref<Text> durationText_;
  Ref<Object> downloadSign_, playSign_, pauseSign_;
  Ref<Image> downloadProgress_;
  Ref<RawImage> voiceSpectrumImage_;
};

}  // namespace veloria
