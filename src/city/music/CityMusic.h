#pragma once

#include "engine/ui/Event.h"
#include "music/MusicPlayerHelper.h"

namespace veloria {

struct Music;

// What is heard in a city: its song, the preview of another one, or else the city's theme, also when a song doesn't
// come. All of them, and the menu's theme, come from one source, so that only one plays at a time.
class CityMusic : public Component {
 public:
  using Done = std::function<void()>;
  static constexpr int awakeOrder = -10;  // before those who show what plays
  static inline Ref<CityMusic> Instance;

  Ref<MusicPlayerHelper> musicPlayerHelper;
  Ref<Object> newBadgeObj;         // seen while there are new songs
  int playingMusicPreviewID = -1;  // -1: none plays

  // Another song is the city's, a preview begins or ends, or a song isn't new any more.
  Event<> changed;

  // --- The open city's song ---
  void SetThisMusic(const Music& music, Done onDone, Done onError);
  void DeselectMusic();
  // Takes the price of a song; false when it can't be paid, which the player is told.
  static bool TryBuyThisMusic(const Music& music);

  // --- Playing ---
  // A whole song goes round, a preview plays once. Visitors to others' cities hear previews of their songs.
  void PlayMusic(int id, bool isPreView);
  // Goes back to the city's own music when a preview plays.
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
