#pragma once

#include "base/OutsideWork.h"
#include "engine/Component.h"
#include "engine/sound/Mixer.h"
#include "engine/ui/Event.h"
#include "ui/pictures/FilmReader.h"

namespace veloria {

class RawImage;
class RunningFilm;

// Plays a film from the bytes of its file, or from an address while it is being downloaded. The pictures follow the
// film's sound. The game's music is silent meanwhile, even while the film is paused. While this object is hidden, the
// film stands still.
class FilmPlayer : public Component {
 public:
  Ref<RawImage> screen;
  Ref<Object> loading;  // an object that is visible while the film is loading; may be missing
  // Whether the film fills the screen object. Otherwise the object gets the film's shape, as large as fits into its
  // parent.
  bool isFilled = true;
  bool loops = true;     // whether the film starts again at its end; a film from an address is then downloaded again
  bool isMuted = false;  // whether the film plays without sound; takes effect with the next film
  Event<> prepared;      // raised when the film's first picture can be shown
  Event<> finished;      // raised when the film has ended; only for films that don't loop
  Event<> failed;        // raised if the file is damaged or no film, or if the connection to its server is lost

  void Open(FilmBytes bytes, const std::string& address = {});
  void Open(const std::string& address);
  void Stop();
  // The film that is being played, so that another player object can play it, too. Empty if there is none.
  const FilmSource& Source() const { return source_; }

  void Pause(bool isPaused) { isPaused_ = isPaused; }
  bool IsPaused() const { return isPaused_; }
  bool IsPrepared() const { return isPrepared_; }
  // `Seek` jumps to a time in the film, and `Position` tells the present time, in seconds.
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
  // Makes the film's sound audible, or silences it.
  void BeHeard(bool isHeard);

  FilmSource source_;
  std::shared_ptr<RunningFilm> film_;
  std::shared_ptr<Voice> voice_;
  Mixer::Hush music_;
  bool isPrepared_ = false;
  bool isPaused_ = false;
  float time_ = 0;
  float length_ = 0;
  float shownSince_ = 0;  // the time in the film at which the visible picture begins
  // Has a value while the film waits for its next picture or sound. Tests that run the game faster than real time slow
  // down meanwhile.
  std::optional<OutsideWork> awaited_;
  float late_ = 0;  // for how many seconds the film has been waiting for its next picture or sound
};

}  // namespace veloria
