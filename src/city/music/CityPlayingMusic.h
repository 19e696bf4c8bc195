#pragma once

#include "engine/Component.h"

namespace veloria {

class Animation;
class MusicCover;
class Translation;

// The strip that shows the city's song; a city without a song has none.
class CityPlayingMusic : public Component {
 public:
  Ref<Object> strip;
  Ref<Translation> playingMusicTitleText;
  Ref<Translation> playingMusicArtistNameText;
  Ref<Translation> playingMusicCategoryNameText;
  Ref<MusicCover> playingMusicCover;
  // Moves the strip in, and lets its text appear for a while.
  Ref<Animation> playingMusicAnimation;

  void OnEnable() override { SetupPlayingMusic(); }
  void ShowMusicInfo();
  void Awake() override;
  static void Describe(Type& type);

 private:
  void SetupPlayingMusic();

  int shownId_ = -1;
};

}  // namespace veloria
