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

// An advert over the whole screen: it counts down, can soon be skipped, and has to be closed at its end.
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

  // By the keys and the picture.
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
