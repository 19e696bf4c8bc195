#pragma once

#include <functional>

#include "base/Words.h"
#include "engine/Component.h"
#include "ui/Panels.h"

namespace veloria {

class FilmPlayer;
class Image;
class Slider;
class Text;
class Translation;

// Plays a film on the whole screen, once and with sound. A tap shows the time bar and the pause button, which disappear
// again by themselves.
class VideoHelper : public Component, public BackListener {
 public:
  Ref<FilmPlayer> film;
  Ref<Object> keys;
  Ref<Object> pause;  // the pause button, hidden while the film is loading
  Ref<Image> sign;    // an icon that shows whether a tap pauses or resumes the film
  Ref<Slider> bar;
  Ref<Text> past;
  Ref<Text> length;
  Ref<Translation> words;  // a sentence about the film, above its picture

  // Called when the film has ended. The film's window stays open until the player closes it.
  std::function<void(int id)> OnVideoDone;

  void LoadVideo(const std::string& url, int id, const Words& description);
  void ClosePlayer();
  void OnBack() override { ClosePlayer(); }

  // Called when the player taps the film. Shows its buttons or, if they are visible, pauses or resumes it. `Seek` is
  // called when the player moves the time bar.
  void Tap();
  void Seek(float part);

  void Awake() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  int playingId_ = -1;
  double keysLeaveAt_ = 0;
};

}  // namespace veloria
