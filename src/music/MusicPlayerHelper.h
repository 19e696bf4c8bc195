#pragma once

#include <string>

#include "engine/sound/AudioSource.h"
#include "engine/ui/Event.h"

namespace veloria {

class Worker;

// Downloads a song and plays it. Downloading and decoding don't hold up the game. After `Dispose`, a song that was
// still loading is dropped.
class MusicPlayerHelper : public Component {
 public:
  std::string audioUrl;  // the address of the last song
  bool loop = false;     // whether the song is repeated; must be set before it is loaded
  bool isLoading = false;

  Event<> OnLoaded;
  Event<> OnPlayStarted;
  Event<float> OnTimeElapsed;  // tells the seconds that were played, at the start and then once a second
  Event<> OnPaused;
  Event<> OnStopped;
  Event<> OnEnded;  // raised when a song has ended; never for a song that is repeated
  Event<const std::string&> OnError;

  MusicPlayerHelper();
  ~MusicPlayerHelper() override;

  void SetAudioSource(AudioSource& source) { source_ = &source; }
  void Load(const std::string& url);
  void Play();
  void Pause();
  void Stop();
  // Stops the song and forgets it, even if it is still loading.
  void Dispose();

  void Update() override;
  static void Describe(Type&) {}

 private:
  void Decode(std::string bytes);
  void Finish(std::shared_ptr<const SoundClip> clip);
  void Fail(const std::string& message);

  Ref<AudioSource> source_;
  std::shared_ptr<const void> download_;
  std::unique_ptr<Worker> decoder_;
  int turn_ = 0;  // counts the songs, so that one which was decoded too late can be recognized
  bool isLoaded_ = false;
  bool isPlaying_ = false;
  int toldSeconds_ = -1;
};

}  // namespace veloria
