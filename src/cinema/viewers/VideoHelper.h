#pragma once

#include "engine/Component.h"
#include "ui/Panels.h"

namespace veloria {

class FilmPlayer;
class Image;
class Slider;
class Text;

// A film on the whole screen, once and with its sound. Once it plays, a tap brings the bar and the key that pause it;
// they leave again by themselves.
class VideoHelper : public Component, public BackListener {
 public:
  Ref<FilmPlayer> film;
  Ref<Object> keys;
  Ref<Object> pause;  // not over the sign that the film is waited for
  Ref<Image> sign;    // what a tap does
  Ref<Slider> bar;
  Ref<Text> past;
  Ref<Text> length;

  // Hears of the film's end; the player stays open until somebody closes it.
  std::function<void(int id)> OnVideoDone;

  void LoadVideo(const std::string& url, int id);
  void ClosePlayer();
  void OnBack() override { ClosePlayer(); }

  // By the screen and the bar.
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
