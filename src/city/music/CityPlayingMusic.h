#pragma once

#include "engine/Component.h"

namespace veloria {

class Animation;
class MusicCover;
class Translation;

// The strip on the screen that names the song playing in the city. It is hidden in a city without a song.
class CityPlayingMusic : public Component {
 public:
  Ref<Object> strip;
  Ref<Translation> playingMusicTitleText;
  Ref<Translation> playingMusicArtistNameText;
  Ref<Translation> playingMusicCategoryNameText;
  Ref<MusicCover> playingMusicCover;
  // Moves the strip with the song's name onto the screen, and shows its text for a while.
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
