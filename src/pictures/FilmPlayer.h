#pragma once

#include "base/OutsideWork.h"
#include "engine/Component.h"
#include "engine/sound/Mixer.h"
#include "engine/ui/Event.h"
#include "pictures/FilmReader.h"

namespace veloria {

class RawImage;
class RunningFilm;

// Plays a film from the bytes of its file, or from an address while it is fetched. Its pictures follow its sound, for
// which the music rests, also while it is paused. Hidden, it stands still; shown again, it goes on.
class FilmPlayer : public Component {
 public:
  Ref<RawImage> screen;
  Ref<Object> loading;   // shown while a picture is waited for; may be missing
  bool isFilled = true;  // fills the screen; else the screen becomes as large as the whole film has room in its parent
  bool loops = true;     // again and again; from an address that fetches it anew each time
  bool isMuted = false;  // holds from the next film on
  Event<> prepared;      // the first picture is there
  Event<> finished;      // only of films that don't loop
  Event<> failed;        // this is no film, it is damaged, or its server is lost

  void Open(FilmBytes bytes, const std::string& address = {});
  void Open(const std::string& address);
  void Stop();
  // What is played, to play it elsewhere too; empty when there is nothing.
  const FilmSource& Source() const { return source_; }

  void Pause(bool isPaused) { isPaused_ = isPaused; }
  bool IsPaused() const { return isPaused_; }
  bool IsPrepared() const { return isPrepared_; }
  // In seconds.
  void Seek(float seconds);
  float Position() const { return time_; }
  float Length() const { return length_; }

  FilmPlayer() = default;
  FilmPlayer(const FilmPlayer& other);
  ~FilmPlayer() override { Stop(); }
  void Update() override;
  void OnDisable() override;
  static void Describe(Type& type);

 private:
  void Open(FilmSource source);
  FilmReader::View View() const;
  void Show(FilmReader::Picture picture);
  void End();
  void Await(bool isLate);
  // Lets its sound be heard, or be silent.
  void BeHeard(bool isHeard);

  FilmSource source_;
  std::shared_ptr<RunningFilm> film_;
  std::shared_ptr<Voice> voice_;
  Mixer::Hush music_;
  bool isPrepared_ = false;
  bool isPaused_ = false;
  float time_ = 0;
  float length_ = 0;
  float shownSince_ = 0;                // the start of the picture that is seen
  std::optional<OutsideWork> awaited_;  // while the next picture has yet to come
  float late_ = 0;                      // for how long it has waited for the next one
};

}  // namespace veloria
