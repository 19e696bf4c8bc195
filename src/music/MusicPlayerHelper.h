#pragma once

#include <string>

#include "engine/sound/AudioSource.h"
#include "engine/ui/Event.h"

namespace veloria {

class Worker;

// Fetches a song when it is wanted and plays it. Downloading and decoding happen beside the game; what is disposed
// before it is there is never heard of again.
class MusicPlayerHelper : public Component {
 public:
  std::string audioUrl;  // the last address
  bool loop = false;     // to be set before a song is loaded
  bool isLoading = false;

  Event<> OnLoaded;
  Event<> OnPlayStarted;
  Event<float> OnTimeElapsed;  // seconds played, at the start and then once a second
  Event<> OnPaused;
  Event<> OnStopped;
  Event<> OnEnded;  // never for a song that loops
  Event<const std::string&> OnError;

  MusicPlayerHelper();
  ~MusicPlayerHelper() override;

  void SetAudioSource(AudioSource& source) { source_ = &source; }
  void Load(const std::string& url);
  void Play();
  void Pause();
  void Stop();
  // Stops, and forgets the song or the one that is being loaded.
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
  int turn_ = 0;  // what was decoded for an earlier one isn't wanted any more
  bool isLoaded_ = false;
  bool isPlaying_ = false;
  int toldSeconds_ = -1;
};

}  // namespace veloria
