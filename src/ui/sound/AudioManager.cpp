/*
 * Loads the shared sounds by name, plays them through one audio source per kind of use, and
 * decides when the music of the menus and that of the tables may be heard. Awake loads the clips
 * before anything can play. After that, callers ask for sounds directly, while LateUpdate settles
 * what depends on the whole frame: the click of a tapped button and the change between the two
 * kinds of music. Volumes of both sound groups go through Mute, which reads the stored settings,
 * sets the mixer and saves a switch only if it has changed.
 */
#include "ui/sound/AudioManager.h"

#include <filesystem>

#include "base/AtStart.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/sound/Song.h"
#include "engine/ui/Button.h"
#include "player/PlayerData.h"
#include "player/economy/ProfileUpload.h"
#include "ui/UIManager.h"
#include "ui/sound/TableMusic.h"

namespace veloria {

VELORIA_COMPONENT(AudioManager)

namespace {

// Only the step is registered here. The instance is looked up when the step runs, since no
// AudioManager exists yet at this point.
VELORIA_AT_START {
  StartSteps::Register("AudioManager.PlayMainMenu", [] { AudioManager::instance->PlayMainMenu(); });
}

constexpr float silence = -80;   // the volume in decibels at which nothing can be heard
constexpr int usualVolume = 70;  // the music volume (from 0 to 100) at which the music plays at its normal level
constexpr float diceDelay = 0.1f;
constexpr float jingle = 1.8f;  // seconds until the jingle of the start leaves room for the music

struct Switch {
  const char* key;  // the name of the stored setting that mutes the music or the sound effects; its value 1 means muted
  float level;      // the volume of the music or the effects when they aren't muted, in decibels
};
// SwitchOf uses the value of a SoundGroup as an index, so the order of these entries must match
// the order of that enum.
constexpr Switch switches[] = {{"music", -15}, {"effects", 0}};

const Switch& SwitchOf(SoundGroup group) { return switches[static_cast<int>(group)]; }
bool IsMuted(SoundGroup group) { return Preferences::GetInt(SwitchOf(group).key) == 1; }

// Counts upwards from 1 and stops at the first number without a file: with NAME-1, NAME-2 and
// NAME-4 it finds two sounds. The next name follows from the size of the list, so it moves on with
// each sound added.
std::vector<Sound> AllNamed(const std::string& name) {
  std::vector<Sound> sounds;
  const auto next = [&] { return name + "-" + std::to_string(sounds.size() + 1); };
  while (std::filesystem::exists(Application::AssetsFolder() + "/sounds/" + next() + ".wav")) {
    sounds.push_back(Sound::Named(next()));
  }
  return sounds;
}

// Picks one of several sounds at random. Gives a silent sound if the list is empty.
const Sound& AnyOf(const std::vector<Sound>& clips) {
  // Callers get a reference, so the silent sound has to outlive the call.
  static const Sound none;
  if (clips.empty()) return none;
  // The upper bound is exclusive: three clips give an index from 0 to 2.
  return clips[static_cast<std::size_t>(World::Get().random.Range(0, static_cast<int>(clips.size())))];
}

}  // namespace

void AudioManager::Describe(Type& type) {
  VELORIA_FIELDS(AudioManager, mainMusicAudioSource_, tableMusicAudioSource_, cardAudioSource_, fxAudioSource_,
                 fxPanelAudioSource_, fxBackAudioSource_, ludoNutAudioSource_, timerAlarmAudioSource_);
  VELORIA_OPERATIONS(AudioManager, ScrollSnap, OffOnMusic, OffOnEffects);
}

void AudioManager::LoadClips() {
  // CLIP makes both the file name and the pointer to the field out of one word. Whoever renames a
  // field here has to rename its sound file as well.
  const std::pair<const char*, Sound AudioManager::*> single[] = {
#define CLIP(name) {#name, &AudioManager::name}
      CLIP(defaultMainMusic),
      CLIP(cityMainMusic),
      CLIP(tableMusic),
      CLIP(buttonClick),
      CLIP(buttonClickUp),
      CLIP(buttonClickDown),
      CLIP(back),
      CLIP(snap),
      CLIP(mainMenu),
      CLIP(startGame),
      CLIP(dontPlay),
      CLIP(buyItem),
      CLIP(selectItem),
      CLIP(lvlUp),
      CLIP(changeBorder),
      CLIP(scoreUp),
      CLIP(exp),
      CLIP(zing),
      CLIP(collect),
      CLIP(collectCoin),
      CLIP(collectCoins),
      CLIP(vipEnter),
      CLIP(vipError),
      CLIP(spin),
      CLIP(goldenSpin),
      CLIP(spinWheelEnter),
      CLIP(achievementDone),
      CLIP(emojiVisitors),
      CLIP(bubble),
      CLIP(match),
      CLIP(friendPrivateChatReceived),
      CLIP(winGame),
      CLIP(loseGame),
      CLIP(riffle),
      CLIP(uhakem),
      CLIP(magic),
      CLIP(hokmChoice),
      CLIP(directionChanged),
      CLIP(seatSkipped),
      CLIP(diceSixRollClip),
      CLIP(endGameClip),
      CLIP(autoDiceAudioClip),
      CLIP(noMoveAudioClip),
      CLIP(nutClickClip),
      CLIP(nutHitAudioClip),
      CLIP(happyNutClip),
      CLIP(dicePress),
      CLIP(losingLightClip)};
  const std::pair<const char*, std::vector<Sound> AudioManager::*> lists[] = {CLIP(notif),
                                                                              CLIP(cardPlaySounds),
                                                                              CLIP(breaking),
                                                                              CLIP(cardTurnSounds),
                                                                              CLIP(cardStartSounds),
                                                                              CLIP(hokmSounds),
                                                                              CLIP(takeCardsSounds),
                                                                              CLIP(uTurn),
                                                                              CLIP(ludoDiceRollClips),
                                                                              CLIP(nutMoveAudioClips),
                                                                              CLIP(nutMoveWinPlaceAudioClips),
                                                                              CLIP(shelemPassAudioClips),
                                                                              CLIP(shelemObligateAudioClips)};
#undef CLIP
  for (const auto& [name, clip] : single) this->*clip = Sound::Named(name);
  for (const auto& [name, clips] : lists) this->*clips = AllNamed(name);
}

void AudioManager::Awake() {
  LoadClips();
  ApplySwitches();
  // The handler belongs to Button and not to this object, so it may be called after this object is
  // gone; the Ref tells. It only takes note of the tap, because the sounds that the tap causes may
  // still follow in the same frame.
  Button::anyTap = [self = Ref(this)] {
    if (self) self->isTapped_ = true;
  };
}

void AudioManager::LateUpdate() {
  // Plays the click of a button after everything that the tap has caused. If the tap has already caused another sound,
  // there is no click. Sounds from before the tap don't matter.
  if (std::exchange(isTapped_, false) && !AudioSource::HasAnyShotNow()) fxBackAudioSource_->PlayOneShot(buttonClick);
  MakeRoomForCards();
}

// Lets the music of the menus rest while the player is at a table, and that of the tables while they aren't. "Play
// again" takes the player past the menus to the next table within a second, which changes nothing.
void AudioManager::MakeRoomForCards() {
  // In seconds. If a table closes at 60, the player counts as being at it until 61.5, and a new
  // table at 61 prolongs that without a break.
  constexpr double passing = 1.5;
  if (UIManager::instance->HasTable()) hadTableUntil_ = Time::SinceStart() + passing;
  // A city counts at once, without the delay, even while a table is still open behind it.
  const bool isAtTable = Time::SinceStart() < hadTableUntil_ && !isInCity;
  // The resting state of the main music also serves as the memory of the last decision. What
  // follows runs only when the player comes to a table or leaves it, not in each frame.
  if (isAtTable == mainMusicAudioSource_->isResting) return;
  mainMusicAudioSource_->isResting = isAtTable;
  tableMusicAudioSource_->isResting = !isAtTable;
  if (!isAtTable) return;
  if (!playedAtTables_) {
    // TableMusic takes the random generator by value, so what it draws later while playing doesn't
    // advance the one of the world.
    playedAtTables_ = std::make_shared<TableMusic>(tableMusic.Movements(), World::Get().random);
    tableMusicAudioSource_->PlayStream(playedAtTables_);
  } else if (tableMusicAudioSource_->HasMadeRoom()) {
    // BeginAnew resets the same fields that Read works on, so the mixer must not read the stream
    // meanwhile.
    const auto lock = Mixer::Get().Lock();
    playedAtTables_->BeginAnew();
  }
}

// Hands the stored values back to Mute. For a stored 0 or 1 it finds no change, so it sets the
// volumes but saves and uploads nothing.
void AudioManager::ApplySwitches() {
  Mute(SoundGroup::Music, IsMusicMuted());
  Mute(SoundGroup::Effects, AreEffectsMuted());
}

void AudioManager::PlayBackAudioEffect(const Sound& clip) {
  if (!fxBackAudioSource_->IsPlaying()) fxBackAudioSource_->PlayOneShot(clip);
}

// Takes the clip by value, because the routine goes on after the caller's temporary is gone.
Routine AudioManager::PlayDelayedAudioEffect(DelayedAudioClip clip) {
  co_await Seconds(clip.audioDelay);
  PlayAudioEffect(clip.audioClip);
}

void AudioManager::YourTurn() { PlayAudioEffect(AnyOf(uTurn)); }

// Unlike PlayUnique, this may play the same sound twice in a row.
void AudioManager::PlayRandomTakeCards() { cardAudioSource_->PlayOneShot(AnyOf(takeCardsSounds)); }

void AudioManager::PlayStrike(bool isGolden) {
  constexpr float louder = 1.33f;  // 2.5 dB
  // Both kinds of blow share one history, so a golden one doesn't repeat the sound of the plain
  // one before it.
  PlayUnique(breaking, isGolden ? louder : 1);
}

void AudioManager::PlayUnique(std::span<const Sound> clips, float volume) {
  if (clips.empty()) return;
  // The history of a list is found by the address of its first sound. A list that is filled again
  // may move in memory, and then its history starts from nothing.
  const int index = UniqueRandomInt(0, static_cast<int>(clips.size()), usedValues_[clips.data()]);
  cardAudioSource_->PlayOneShot(clips[static_cast<std::size_t>(index)], volume);
}

// Draws until it finds a number that isn't used yet. From 0 to 3 with {0, 2} used, only 1 is left;
// the next call clears the list, bars 1 and gives 0 or 2. It needs max > min, which PlayUnique
// ensures by leaving early on an empty list.
int AudioManager::UniqueRandomInt(int min, int max, std::vector<int>& usedValues) {
  const int count = max - min;
  // A new round doesn't begin with the number that ended the one before, unless there is no other.
  const int last = usedValues.empty() || count == 1 ? max : usedValues.back();
  // Must come after `last` was read, since that is the end of this list.
  if (std::ssize(usedValues) >= count) usedValues.clear();
  // Starts with a barred value, so that the loop draws at least once. If there is just one number,
  // `last` is max, which is never drawn and so bars nothing.
  int value = last;
  while (value == last || std::ranges::find(usedValues, value) != usedValues.end()) {
    value = World::Get().random.Range(min, max);
  }
  usedValues.push_back(value);
  return value;
}

// An unknown name plays nothing. Of the indexes only the first counts, and one beyond the end of
// the list throws std::out_of_range.
void AudioManager::PlayLudoAudio(std::string_view name, const std::vector<int>& indexes) {
  const auto one = [&](const std::vector<Sound>& clips) -> const Sound& {
    return indexes.empty() ? AnyOf(clips) : clips.at(static_cast<std::size_t>(indexes[0]));
  };
  if (name == "EndGame") PlayAudioEffect(endGameClip);
  if (name == "AutoDice") PlayAudioEffect(autoDiceAudioClip);
  if (name == "NutClick") PlayAudioEffect(nutClickClip);
  if (name == "NutHit") PlayAudioEffect(nutHitAudioClip);
  if (name == "RollSix") PlayAudioEffect(diceSixRollClip);
  if (name == "NoMove") PlayAudioEffect(noMoveAudioClip);
  if (name == "NutMove") PlayAudioEffect(one(nutMoveAudioClips));
  if (name == "NutWin") PlayAudioEffect(one(nutMoveWinPlaceAudioClips));
}

// The sound is chosen at the moment of the roll and heard a tenth of a second later.
void AudioManager::LudoRollDice() { StartRoutine(PlayDelayedAudioEffect({AnyOf(ludoDiceRollClips), diceDelay})); }

void AudioManager::LudoHitNut() { PlayAudioEffect(nutHitAudioClip); }

void AudioManager::PlayTimerAlarm() {
  // Repeated calls let a ringing alarm go on instead of starting it again.
  if (!timerAlarmAudioSource_->IsPlaying()) timerAlarmAudioSource_->Play();
}

const Sound& AudioManager::PickRandomShelemPassAudio() {
  // With a single recording, the loop below would never find a different one.
  if (shelemPassAudioClips.size() < 2) return AnyOf(shelemPassAudioClips);
  // Recordings are compared by address. The first call starts from null, so any recording will do.
  const Sound* clip = lastPassClip_;
  while (clip == lastPassClip_) clip = &AnyOf(shelemPassAudioClips);
  return *(lastPassClip_ = clip);
}

const Sound& AudioManager::PickShelemObligateAudio(int bid) const {
  // Without this, the upper bound of the clamp would be -1, below the lower one, which std::clamp
  // doesn't allow.
  if (shelemObligateAudioClips.empty()) return AnyOf(shelemObligateAudioClips);
  // A bid of 100 gives index 0 and 115 gives 3. Lower bids take the first note, and bids beyond
  // the list take the last.
  const int step = std::clamp((bid - 100) / 5, 0, static_cast<int>(shelemObligateAudioClips.size()) - 1);
  return shelemObligateAudioClips[static_cast<std::size_t>(step)];
}

void AudioManager::PlayMainMenu() {
  PlayAudioEffect(mainMenu);
  StartRoutine([this]() -> Routine {
    co_await Seconds(jingle);
    // Checked only after the wait, as the player may have entered a city or other music may have
    // begun during the jingle.
    if (!isInCity && !mainMusicAudioSource_->IsPlaying()) BeginMainMusic();
  });
}

void AudioManager::BeginMainMusic() {
  constexpr const char* key = "first_movement";
  std::vector<Tune> movements = mainMusicAudioSource_->clip.Movements();
  if (movements.size() < 2) return mainMusicAudioSource_->Play();
  const int count = static_cast<int>(movements.size()) - 1;  // the last movement is a long silence
  // With four movements, count is 3: a stored 2 begins with the third and stores 3, which then
  // wraps round to the first. The remainder also keeps the index in range when another piece with
  // fewer movements uses the same key.
  const int first = Preferences::GetInt(key) % count;
  Preferences::SetInt(key, first + 1);
  // Keeps the cyclic order, silence included: A B C silence, begun at B, becomes B C silence A.
  std::ranges::rotate(movements, movements.begin() + first);
  mainMusicAudioSource_->PlayStream(std::make_shared<Song>(std::move(movements)));
}

void AudioManager::ChangeMainMusic(const Sound& clip, float volume) {
  MakeRoomForCards();  // or who comes from a city to a table would hear the menu's music begin
  mainMusicAudioSource_->Stop();
  mainMusicAudioSource_->volume = volume;
  // Has to be set before BeginMainMusic, which takes the movements from this clip.
  mainMusicAudioSource_->clip = clip;
  BeginMainMusic();
}

bool AudioManager::IsMusicMuted() { return IsMuted(SoundGroup::Music); }
bool AudioManager::AreEffectsMuted() { return IsMuted(SoundGroup::Effects); }

void AudioManager::Mute(SoundGroup group, bool isMuted) {
  float level = SwitchOf(group).level;
  // A volume of 70 adds nothing and leaves -15 dB; 35 adds about -12 and 100 about +6. At 0 the
  // logarithm is minus infinity, which the maximum below turns into silence.
  if (group == SoundGroup::Music) level += 40 * std::log10(static_cast<float>(MusicVolume()) / usualVolume);
  Mixer::Get().SetGroupVolume(group, isMuted ? silence : std::max(level, silence));
  // The mixer is already set by now, so a call without a change still applies a new music volume.
  // Only a changed switch is saved and uploaded.
  if (Preferences::GetInt(SwitchOf(group).key) == int{isMuted}) return;
  PlayerData::Save(SwitchOf(group).key, isMuted);
  ProfileUpload::SaveOnline();
}

int AudioManager::MusicVolume() { return std::clamp(Preferences::GetInt("music_volume", usualVolume), 0, 100); }

void AudioManager::SetMusicVolume(int volume) {
  // Saved first, because Mute reads the volume back from the preferences. Muted music stays muted.
  PlayerData::Save("music_volume", volume);
  Mute(SoundGroup::Music, IsMusicMuted());
}

}  // namespace veloria
