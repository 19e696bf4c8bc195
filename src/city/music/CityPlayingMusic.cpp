/*
 * Keeps the strip with the city's song up to date and animates it. SetupPlayingMusic runs when the
 * component is enabled and when CityMusic raises `changed`; it follows the song selected for the
 * city, so the strip keeps that name during a preview of another one.
 */
#include "city/music/CityPlayingMusic.h"

#include "city/CityManager.h"
#include "city/music/CityMusic.h"
#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/ui/Translation.h"
#include "ui/music/MusicCover.h"
#include "ui/music/MusicManager.h"

namespace veloria {

VELORIA_COMPONENT(CityPlayingMusic)

void CityPlayingMusic::Describe(Type& type) {
  VELORIA_FIELDS(CityPlayingMusic, strip, playingMusicTitleText, playingMusicArtistNameText,
                 playingMusicCategoryNameText, playingMusicCover, playingMusicAnimation);
  VELORIA_OPERATIONS(CityPlayingMusic, ShowMusicInfo);
}

void CityPlayingMusic::Awake() {
  CityMusic::instance->changed.Add(*this, [this] { SetupPlayingMusic(); });
}

void CityPlayingMusic::SetupPlayingMusic() {
  const Music* music = MusicUtil::GetMusicByID(CityManager::instance->selectedMusicID);
  strip->SetActive(music != nullptr);
  if (!music) {
    // Forgets the song, so that the strip comes in with its animation even if the same one is
    // chosen again.
    shownId_ = -1;
    return;
  }
  const MusicCategory* category = MusicUtil::GetMusicCategoryByID(music->categoryID);
  playingMusicTitleText->Set(music->name);
  playingMusicArtistNameText->Set(music->artistName);
  playingMusicCategoryNameText->Set(category ? category->name : Words());
  playingMusicCover->Show(music->imageUrl);
  // `changed` is also raised for previews and for songs that stop being new. Comparing with the
  // last id keeps the strip from coming in anew each time.
  if (std::exchange(shownId_, music->id) != music->id) playingMusicAnimation->PlayFrom("city-song-come", 0);
}

void CityPlayingMusic::ShowMusicInfo() {
  // The point of the animation at which the strip with the song's name begins to move out of the screen.
  constexpr float goingAway = 0.968f;
  // A tap while the strip is out skips to its way off the screen; otherwise the animation starts
  // from the beginning.
  playingMusicAnimation->PlayFrom("city-song", playingMusicAnimation->IsPlaying("city-song") ? goingAway : 0);
}

}  // namespace veloria
