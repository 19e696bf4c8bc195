#pragma once

#include <string_view>
#include <vector>

#include "engine/Component.h"
#include "engine/sound/AudioSource.h"

namespace veloria {

// A sound that comes a moment after what it belongs to.
struct DelayedAudioClip {
  Sound audioClip;
  float audioDelay = 0;
};

// Every sound that the menus and tables share, and the switches for music and effects. A sound is the file of its
// field's name; lists take all files NAME-1, NAME-2 and so on.
class AudioManager : public Component {
 public:
  static constexpr int awakeOrder = -80;
  static inline Ref<AudioManager> instance;

  // --- Menus ---
  Sound defaultMainMusic, cityMainMusic;
  Sound buttonClick, buttonClickUp, buttonClickDown, back, snap, mainMenu, startGame;
  Sound dontPlay, buyItem, selectItem, lvlUp, changeBorder, scoreUp, exp, zing, breaking;
  Sound collect, collectCoin, collectCoins, vipEnter, vipError, spin, goldenSpin, spinWheelEnter;
  Sound achievementDone, emojiVisitors, bubble, match, friendPrivateChatReceived;
  Sound winGame, loseGame;
  std::vector<Sound> notif;
  // --- Cards ---
  std::vector<Sound> cardPlaySounds, cardTurnSounds, cardStartSounds, hokmSounds, takeCardsSounds;
  Sound riffle, uTurn, uhakem, magic, hokmChoice, directionChanged, seatSkipped;
  // --- Ludo and the city ---
  std::vector<Sound> ludoDiceRollClips, nutMoveAudioClips, nutMoveWinPlaceAudioClips;
  Sound diceSixRollClip, endGameClip, autoDiceAudioClip, noMoveAudioClip, nutClickClip, nutHitAudioClip, happyNutClip;
  Sound dicePress, losingLightClip;
  // --- Shelem ---
  std::vector<Sound> shelemPassAudioClips;
  Sound shelemObligateAudioClip;

  // --- One sound, over whatever plays ---
  void PlayAudioEffect(const Sound& clip, float volume = 1) { fxAudioSource_->PlayOneShot(clip, volume); }
  void PlayAudioEffectPanel(const Sound& clip) { fxPanelAudioSource_->PlayOneShot(clip); }
  // Dropped while another one of its kind plays.
  void PlayBackAudioEffect(const Sound& clip);
  // Start it as a routine.
  Routine PlayDelayedAudioEffect(DelayedAudioClip clip);
  void YourTurn() { PlayAudioEffect(uTurn); }
  void ScrollSnap() { PlayAudioEffect(snap); }
  // Buttons click by themselves, unless they make a sound of their own.
  void PlayButtonClick() { PlayBackAudioEffect(buttonClick); }

  // --- Cards ---
  // It flies, and lands after `cardFlight` seconds.
  void PlayCard() { PlayUnique(cardPlaySounds); }
  static constexpr float cardFlight = 0.2f;
  // It is only turned over.
  void PlayCardTurn() { PlayUnique(cardTurnSounds); }
  void PlayRandomDealSound() { PlayUnique(cardStartSounds); }
  void PlayRandomHokmSound() { PlayUnique(hokmSounds); }
  void PlayRandomTakeCards();
  void PlayRiffle() { cardAudioSource_->PlayOneShot(riffle); }
  // From `min` up to, but not including, `max`. No number comes again before `max` of them were drawn.
  int UniqueRandomInt(int min, int max);

  // --- Ludo: "EndGame", "AutoDice", "NutClick", "NutHit", "RollSix", "NoMove", "NutMove", "NutWin". The first index
  // says which one of several; without it chance does. ---
  void PlayLudoAudio(std::string_view name, const std::vector<int>& indexes = {});
  void PlayHappyLudoNutAudio() { ludoNutAudioSource_->PlayOneShot(happyNutClip); }
  void LudoRollDice();
  void LudoHitNut();
  void PlayTimerAlarm();
  void StopAlarm() { timerAlarmAudioSource_->Stop(); }

  // A sound for a seat that passes, never the same twice in a row.
  const Sound& PickRandomShelemPassAudio();

  void ChangeMainMusic(const Sound& clip, float volume);
  // The one that all music plays on, songs too.
  AudioSource& mainMusicAudioSource() const { return *mainMusicAudioSource_; }

  // --- Switches, kept in the preferences ---
  // As they were kept: for scenes that come before this one too.
  static void ApplySwitches();
  static bool IsMusicMuted();
  static bool AreEffectsMuted();
  void OffOnMusic() { Mute(SoundGroup::Music, !IsMusicMuted()); }
  void OffOnEffects() { Mute(SoundGroup::Effects, !AreEffectsMuted()); }
  // From 0 to 100.
  static int MusicVolume();
  void SetMusicVolume(int volume);

  void Awake() override;
  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  void LoadClips();
  static void Mute(SoundGroup group, bool isMuted);
  void PlayUnique(const std::vector<Sound>& clips);

  Ref<AudioSource> mainMusicAudioSource_;
  Ref<AudioSource> cardAudioSource_;
  Ref<AudioSource> fxAudioSource_;
  Ref<AudioSource> fxPanelAudioSource_;
  Ref<AudioSource> fxBackAudioSource_;
  Ref<AudioSource> ludoNutAudioSource_;
  Ref<AudioSource> timerAlarmAudioSource_;
  bool isTapped_ = false;  // some button, in this frame
  std::vector<int> usedValues_;
  const Sound* lastPassClip_ = nullptr;
};

// One of its sounds, over whatever plays: PlaySound(AudioManager::instance->buyItem).
inline void PlaySound(const Sound& sound) { AudioManager::instance->PlayAudioEffect(sound); }

}  // namespace veloria
