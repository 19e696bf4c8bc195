#pragma once

#include <map>
#include <span>
#include <string_view>
#include <vector>

#include "engine/Component.h"
#include "engine/sound/AudioSource.h"

namespace veloria {

// A sound with a delay: it is played some time after the event to which it belongs.
struct DelayedAudioClip {
  Sound audioClip;
  float audioDelay = 0;
};

class TableMusic;

// All sounds that the menus and tables share, and the player's switches for music and effects. Each sound is loaded
// from the file with the name of its field. Lists of sounds are loaded from the files NAME-1, NAME-2 and so on.
class AudioManager : public Component {
 public:
  static constexpr int awakeOrder = -80;
  static inline Ref<AudioManager> instance;

  // --- Menus ---
  Sound defaultMainMusic, cityMainMusic, tableMusic;
  Sound buttonClick, buttonClickUp, buttonClickDown, back, snap, mainMenu, startGame;
  Sound dontPlay, buyItem, selectItem, lvlUp, changeBorder, scoreUp, exp, zing;
  Sound collect, collectCoin, collectCoins, vipEnter, vipError, spin, goldenSpin, spinWheelEnter;
  Sound achievementDone, emojiVisitors, bubble, match, friendPrivateChatReceived;
  Sound winGame, loseGame;
  std::vector<Sound> notif;
  // --- Cards ---
  // The sounds of played cards are sorted from the softest to the hardest.
  std::vector<Sound> cardPlaySounds, breaking, cardTurnSounds, cardStartSounds, hokmSounds, takeCardsSounds, uTurn;
  Sound riffle, uhakem, magic, hokmChoice, directionChanged, seatSkipped;
  // --- Ludo and the city ---
  std::vector<Sound> ludoDiceRollClips, nutMoveAudioClips, nutMoveWinPlaceAudioClips;
  Sound diceSixRollClip, endGameClip, autoDiceAudioClip, noMoveAudioClip, nutClickClip, nutHitAudioClip, happyNutClip;
  Sound dicePress, losingLightClip;
  // --- Shelem ---
  // A sound for each bid from 100 upwards, in steps of five.
  std::vector<Sound> shelemPassAudioClips, shelemObligateAudioClips;

  // --- Playing one sound, over whatever plays ---
  void PlayAudioEffect(const Sound& clip, float volume = 1) { fxAudioSource_->PlayOneShot(clip, volume); }
  void PlayAudioEffectPanel(const Sound& clip) { fxPanelAudioSource_->PlayOneShot(clip); }
  // Plays the sound of a button or of going back, unless another such sound is still playing.
  void PlayBackAudioEffect(const Sound& clip);
  // Waits for the sound's delay and then plays it.
  Routine PlayDelayedAudioEffect(DelayedAudioClip clip);
  void YourTurn();
  void ScrollSnap() { PlayAudioEffect(snap); }
  // Plays the click of a button at once. After a tap on a button the game plays the click by itself, unless the tap has
  // caused another sound.
  void PlayButtonClick() { PlayBackAudioEffect(buttonClick); }

  // --- Cards ---
  // Plays one of several sounds at random. None of them comes again before all others were played, nor twice in a row.
  void PlayUnique(std::span<const Sound> clips, float volume = 1);
  // How many seconds after the begin of its sound a played card lands.
  static constexpr float cardFlight = 0.2f;
  // Plays the sound of a blow that shakes the table, or of one that also lets golden rays shine.
  void PlayStrike(bool isGolden);
  // Plays the sound of a card that is turned over where it lies.
  void PlayCardTurn() { PlayUnique(cardTurnSounds); }
  void PlayRandomDealSound() { PlayUnique(cardStartSounds); }
  void PlayRandomHokmSound() { PlayUnique(hokmSounds); }
  void PlayRandomTakeCards();
  void PlayRiffle() { cardAudioSource_->PlayOneShot(riffle); }
  // Draws a random number from `min` up to, but not including, `max`. A number isn't drawn again until all others were
  // drawn, and never twice in a row: `usedValues` remembers them.
  static int UniqueRandomInt(int min, int max, std::vector<int>& usedValues);

  // --- Ludo ---
  // Plays a sound of the Ludo board by its name: "EndGame", "AutoDice", "NutClick", "NutHit", "RollSix", "NoMove",
  // "NutMove" or "NutWin". The last two have several sounds: the first index names one of them, and without an index
  // one is drawn at random.
  void PlayLudoAudio(std::string_view name, const std::vector<int>& indexes = {});
  void PlayHappyLudoNutAudio() { ludoNutAudioSource_->PlayOneShot(happyNutClip); }
  void LudoRollDice();
  void LudoHitNut();
  void PlayTimerAlarm();
  void StopAlarm() { timerAlarmAudioSource_->Stop(); }

  // Picks the voice that says "pass" when a player of the game Shelem doesn't bid. The same recording never comes twice
  // in a row.
  const Sound& PickRandomShelemPassAudio();
  // Picks the note of a bid: the higher the bid, the higher the note.
  const Sound& PickShelemObligateAudio(int bid) const;

  // --- Music ---
  // Whether the player is in a city, which has music of its own even if it was opened from a table.
  bool isInCity = false;
  void ChangeMainMusic(const Sound& clip, float volume);
  // The audio source that plays all music except that of the tables, including songs.
  AudioSource& mainMusicAudioSource() const { return *mainMusicAudioSource_; }

  // --- The switches, kept in the preferences ---
  // Applies the player's switches for music and sound effects. Scenes before the main one call this, too.
  static void ApplySwitches();
  static bool IsMusicMuted();
  static bool AreEffectsMuted();
  void OffOnMusic() { Mute(SoundGroup::Music, !IsMusicMuted()); }
  void OffOnEffects() { Mute(SoundGroup::Effects, !AreEffectsMuted()); }
  // The volume of the music, from 0 to 100.
  static int MusicVolume();
  void SetMusicVolume(int volume);

  // Plays the jingle of the start, and after it the music.
  void PlayMainMenu();
  void Awake() override;
  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  void LoadClips();
  // Begins the music of the menus or of a city. If it has several movements, it begins with the next one each time:
  // otherwise players who leave after a few minutes would only know the first.
  void BeginMainMusic();
  void MakeRoomForCards();
  static void Mute(SoundGroup group, bool isMuted);

  Ref<AudioSource> mainMusicAudioSource_;
  Ref<AudioSource> tableMusicAudioSource_;
  Ref<AudioSource> cardAudioSource_;
  Ref<AudioSource> fxAudioSource_;
  Ref<AudioSource> fxPanelAudioSource_;
  Ref<AudioSource> fxBackAudioSource_;
  Ref<AudioSource> ludoNutAudioSource_;
  Ref<AudioSource> timerAlarmAudioSource_;
  // The music of the tables; null until the player first sits at one.
  std::shared_ptr<TableMusic> playedAtTables_;
  double hadTableUntil_ = 0;  // until when the player still counts as being at a table, in seconds since the start
  bool isTapped_ = false;     // whether a button was tapped in this frame, and so may have to click
  std::map<const Sound*, std::vector<int>> usedValues_;  // for each group of sounds, by the first one of them
  const Sound* lastPassClip_ = nullptr;
};

// Plays one of the shared sounds without stopping others: PlaySound(AudioManager::instance->buyItem).
inline void PlaySound(const Sound& sound) { AudioManager::instance->PlayAudioEffect(sound); }

}  // namespace veloria
