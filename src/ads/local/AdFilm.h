#pragma once

#include <functional>

#include "engine/Component.h"
#include "ui/Panels.h"

namespace veloria {

class FilmPlayer;
class Image;
class Text;
class Translation;
struct AdCampaign;

// An advert that covers the whole screen. It counts down, can be skipped after a moment, and must be closed at its end.
class AdFilm : public Component, public BackListener {
 public:
  Ref<Object> clock;
  Ref<Text> seconds;
  Ref<Image> ring;
  Ref<Object> skip;
  Ref<Object> close;
  Ref<Image> sight;
  Ref<FilmPlayer> film;
  Ref<Translation> title;

  void Play(const AdCampaign& campaign, std::function<void()> onClicked, std::function<void(bool wasWatched)> onClosed);

  // These functions are called when the player taps the advert's picture or one of its buttons.
  void Click() { onClicked_.Call(); }
  void Close();
  void OnBack() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  float past_ = 0;
  Callback<> onClicked_;
  Callback<bool> onClosed_;
};

}  // namespace veloria
