#pragma once

#include <string>

#include "engine/sound/AudioSource.h"
#include "engine/ui/Event.h"

namespace veloria {

class Worker;

// Downloads a song and plays it. The game doesn't pause while the song is downloaded and decoded. `Dispose` also
// cancels a song that is still loading.
class MusicPlayerHelper : public Component {
 public:
  std::string audioUrl;  // the web address of the song that was loaded last
  bool loop = false;     // whether the song starts again when it has ended; must be set before the song is loaded
  bool isLoading = false;

  Event<> OnLoaded;
  Event<> OnPlayStarted;
  // Raised once a second while a song is played, with the number of seconds that were played.
  Event<float> OnTimeElapsed;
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

 private:
  void Decode(std::string bytes);
  void Finish(std::shared_ptr<const SoundClip> clip);
  void Fail(const std::string& message);

  Ref<AudioSource> source_;
  std::shared_ptr<const void> download_;
  std::unique_ptr<Worker> decoder_;
  // The number of the song that was chosen last; each new song gets the next number. If an earlier song is decoded too
  // late, its number shows that it must be ignored.
  int turn_ = 0;
  bool isLoaded_ = false;
  bool isPlaying_ = false;
  int toldSeconds_ = -1;
};

}  // namespace veloria
