#pragma once

#include <functional>

#include "engine/ui/Event.h"
#include "ui/music/MusicPlayerHelper.h"

namespace veloria {

struct Music;

// Plays the music in a city: the preview of a song, the city's own song, or the theme of all cities if there is no song
// or it can't be loaded. All music comes from one source, so that only one piece plays at a time.
class CityMusic : public Component {
 public:
  using Done = std::function<void()>;
  // Makes this component start before those that show which song is playing in the city.
  static constexpr int awakeOrder = -10;
  static inline Ref<CityMusic> instance;

  Ref<MusicPlayerHelper> musicPlayerHelper;
  Ref<Object> newBadgeObj;         // a mark that is shown while the shop has new songs for the city
  int playingMusicPreviewID = -1;  // the id of the song whose preview is playing; -1 if there is none

  // Raised when the city gets another song, when the preview of a song begins or ends, and when a song no longer counts
  // as new.
  Event<> changed;

  // --- The open city's song ---
  void SetThisMusic(const Music& music, Done onDone, Done onError);
  void DeselectMusic();
  // Takes the price of a song from the player. If they can't pay, tells them so and gives false.
  static bool TryBuyThisMusic(const Music& music);

  // --- Playing ---
  // Plays a whole song again and again, or a preview once. In other players' cities visitors hear previews of the
  // songs.
  void PlayMusic(int id, bool isPreView);
  // Stops the preview of a song, and plays the city's own music again.
  void StopMusicPreView();

  void Awake() override;
  static void Describe(Type& type);

 private:
  void PlayCity();
  void PlayCityTheme();
  void PlayTheme(Sound clip, float volume);
  void OnError();
};

}  // namespace veloria
