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

// The recordings of all chats. Each is fetched when somebody wants to hear it, and kept until the game ends; one is
// played at a time, and the music pauses meanwhile.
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
  // Finds a recording that was asked for before, or gives null.
  const Clip* Find(const std::string& objectId) const;
  void Download(const std::string& objectId, const std::string& bucketId);
  // Keeps the player's own recording, which then needn't be fetched.
  void Keep(const std::string& objectId, const std::string& bytes);
  void Play(const std::string& objectId);
  void Pause();
  int Position() const;  // the position of the recording that plays, in whole seconds

  void Awake() override { instance = this; }
  void Update() override;
  static void Describe(Type& type);

 private:
  void Unpack(const std::string& objectId, const std::string& bytes);
  void Fail(const std::string& objectId, const std::string& problem);

  std::map<std::string, Clip> clips_;
  std::string playing_;
  Ref<AudioSource> playerAudioSource_;
  Mixer::Hush music_;
  std::unique_ptr<Worker> worker_;  // unpacks downloaded recordings outside the main thread
};

// The part of a message's bubble that plays its recording.
class VoiceMessage : public Component {
 public:
  void SetData(const std::string& objectId, const std::string& bucketId, int seconds);
  // Fetches, plays or stops the recording.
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
