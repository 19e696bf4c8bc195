#pragma once

#include "engine/Component.h"

namespace veloria {

class Animation;
class MusicCover;
class Translation;

// The strip that tells of the city's song. It can't be seen in a city without one.
class CityPlayingMusic : public Component {
 public:
  Ref<Object> strip;
  Ref<Translation> playingMusicTitleText;
  Ref<Translation> playingMusicArtistNameText;
  Ref<Translation> playingMusicCategoryNameText;
  Ref<MusicCover> playingMusicCover;
  Ref<Animation> playingMusicAnimation;  // of the strip as it comes, and of what it tells for a while

  void OnEnable() override { SetupPlayingMusic(); }
  void ShowMusicInfo();
  void Awake() override;
  static void Describe(Type& type);

 private:
  void SetupPlayingMusic();

  int shownId_ = -1;
};

}  // namespace veloria
