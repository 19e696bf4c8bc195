#pragma once

#include "engine/ui/Event.h"
#include "music/MusicPlayerHelper.h"

namespace veloria {

struct Music;

// The music in a city: the city's song, the preview of another song, or else the theme of all cities, also when a song
// can't be loaded. All of them, and the menu's theme, come from one source, so that only one plays at a time.
class CityMusic : public Component {
 public:
  using Done = std::function<void()>;
  static constexpr int awakeOrder = -10;  // earlier than the components that show what plays
  static inline Ref<CityMusic> Instance;

  Ref<MusicPlayerHelper> musicPlayerHelper;
  Ref<Object> newBadgeObj;         // a mark that is shown while the shop has new songs
  int playingMusicPreviewID = -1;  // -1 means that none plays

  // Told when the city gets another song, when a preview begins or ends, and when a song no longer counts as new.
  Event<> changed;

  // --- The open city's song ---
  void SetThisMusic(const Music& music, Done onDone, Done onError);
  void DeselectMusic();
  // Takes the price of a song. False when the player can't pay, which they are told.
  static bool TryBuyThisMusic(const Music& music);

  // --- Playing ---
  // Plays a whole song again and again, or a preview once. In other players' cities visitors hear previews of the
  // songs.
  void PlayMusic(int id, bool isPreView);
  // Goes back to the city's own music when a preview is playing.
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
