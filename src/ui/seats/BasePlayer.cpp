/*
 * Fills in the view of one player and keeps its parts consistent. `PlayerSetup` takes the player's
 * data and passes it to the setters, which can also be called alone later. Borders, sparks and
 * marks depend on several values, so their setters store what they get and then work out the
 * visibility again from the stored state. Reports and votes go out through `TableDoor`, and
 * profiles open through `ProfileDoor`.
 */
#include "ui/seats/BasePlayer.h"

#include "base/Numbers.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/Parts.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Text.h"
#include "engine/platform/Application.h"
#include "engine/text/Factors.h"
#include "engine/ui/Translation.h"
#include "player/OwnId.h"
#include "player/cosmetics/AvatarUtil.h"
#include "player/economy/Levels.h"
#include "player/tournament/TournamentManager.h"
#include "ui/doors/ProfileDoor.h"
#include "ui/doors/TableDoor.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(BasePlayer)

namespace {

// Lets callers write to labels that a screen leaves out.
void Write(const Ref<Text>& label, const std::string& text) {
  if (label) label->text = text;
}

void Draw(const Ref<Image>& image, const Picture& picture) {
  if (image) image->picture = picture;
}

}  // namespace

void BasePlayer::Describe(Type& type) {
  VELORIA_FIELDS(BasePlayer, playerIndex, dontShowProfile, isOwn, longestName);
  VELORIA_OPTIONAL_FIELDS(BasePlayer, avatarImage, nickName, nickNameParent, id, border, kingBorder, legendaryBorders,
                          particles, myTurnImage, myTurnParticle, syncingBanner, playerDC, playerKick, playerKickTimer,
                          playerKickTimerText, turnCounter, lights, obligateAnim, obligateText, verifyClient, isBotObj,
                          removeBtn, creatorIcon, vipImage, currentLevelObj, currentLevelText, reactionImage,
                          reactionAnimation, voiceReporterBtn, reportBtn, tournamentBoosterObj,
                          tournamentBoosterMultiplierText);
  VELORIA_OPERATIONS(BasePlayer, ShowProfile, OpenPlayerPanel, CopyID, ReportUser, OnClickDontPlay);
}

void BasePlayer::Awake() {
  // Fits the name that the label already holds, before any player is set up.
  if (nickName) ShowName(nickName->text);
}

void BasePlayer::ShowName(const std::string& name) {
  if (!nickName) return;
  nickName->text = name;
  if (longestName <= 0) return;
  Object& label = nickName->GetObject();
  // The label is as wide as the text needs, up to the limit: with `longestName` 150, a name of
  // width 90 gets 90 and one of width 180 gets 150.
  label.SetSize({std::min(nickName->PreferredWidth(), longestName), label.Size().y});
}

void BasePlayer::PlayerSetup(const models::RoomOnlinePlayer& player, const Shown& shown) {
  // Must come before `SetBorder`, which passes this value on when it chooses the sparks.
  canEnableParticle_ = shown.particles;
  playerId = player.playerId;
  Write(id, playerId);
  ShowName(player.name);
  if (shown.name) Show(nickNameParent, true);
  isBot = player.playerType == models::OnlinePlayerType::Bot;
  isResident = models::IsResident(player);
  Draw(avatarImage, AvatarUtil::GetAvatarSpriteById(player.avatar));

  isGold = player.verificationType == models::VerificationType::Gold;
  isBlue = player.verificationType == models::VerificationType::Blue;
  // `SetLevel` below writes this field, so it must be set first.
  level = player.level;
  SetBorder(player.border);
  SetVerifyImage(player.verificationType);
  DisableParticles(shown.particles);
  ShowRemoveButton(shown.remove);
  Show(creatorIcon, shown.creator);
  SetVip(shown.vip, shown.vipm);
  SetTournamentBooster(shown.tournamentBooster);
  SetLevel(shown.level);
  Show(turnCounter, shown.turnCounter);
}

void BasePlayer::ShowOwn() {
  Write(id, OwnId());
  Draw(avatarImage, AvatarUtil::GetSelectedAvatar());
  SetBorder(WornBorder());
}

// `other` must have a picture, a name, a badge and a computer player's mark, because these are
// read without a check. The parts of this object may be missing.
void BasePlayer::ShowLike(const BasePlayer& other) {
  Draw(avatarImage, other.avatarImage->picture);
  ShowName(other.nickName->text);
  SetBorder(other.border_);
  Draw(verifyClient, other.verifyClient->picture);
  Show(verifyClient, other.verifyClient->GetObject().IsActive());
  Show(isBotObj, other.isBotObj->IsActive());
}

void BasePlayer::SetBorder(int value) {
  border_ = value;
  isKing = value == -1;
  isLegendaryBorder = value <= -2;
  // -2 gives index 0 and -4 gives index 2. Other borders get 1, which has no effect on what is
  // shown, because `canShow` is then false.
  legendaryBorderIndex = isLegendaryBorder ? -value - 2 : 1;
  if (value >= 0) Draw(border, BorderUtil::GetNormalBorderSpriteWithLevelIndex(value));
  // A legendary border that this screen doesn't have is replaced by its first one: with three
  // borders, -9 gives index 7 and so shows index 0. If the list is empty, the level's border is
  // shown.
  const bool isKnown = legendaryBorderIndex < static_cast<int>(legendaryBorders.size());
  SetLegendaryBorder(isKnown ? legendaryBorderIndex : 0, isLegendaryBorder, canEnableParticle_);
  Show(kingBorder, isKing);
}

void BasePlayer::SetLegendaryBorder(int borderIndex, bool canShow, bool canEnableParticle) {
  const bool isShown = canShow && borderIndex >= 0 && borderIndex < static_cast<int>(legendaryBorders.size());
  for (std::size_t i = 0; i < legendaryBorders.size(); ++i) {
    Show(legendaryBorders[i], isShown && static_cast<int>(i) == borderIndex);
  }
  // The border of the king, the winner of a season, replaces the border of the player's level.
  Show(border, !isShown && !(isKing && kingBorder));
  canEnableParticle_ = canEnableParticle;
  SetParticles();
}

void BasePlayer::SetVerifyImage(models::VerificationType type) {
  using models::VerificationType;
  // The enumerator's number is the index here, so the order of `VerificationType` and of this
  // table must stay in step.
  const char* const names[] = {"", "icons/badge-blue", "icons/badge-gold", "icons/badge-green"};
  const bool isVerified =
      type == VerificationType::Blue || type == VerificationType::Gold || type == VerificationType::Green;
  // For other types the old picture stays, but `ShowMarks` hides it.
  if (isVerified) Draw(verifyClient, Picture::Named(names[static_cast<int>(type)]));
  isVerified_ = isVerified;
  ShowMarks();
}

void BasePlayer::DisableParticles(bool canEnable) {
  canEnableParticle_ = canEnable;
  SetParticles();
}

// The limits belong to the higher group: 98 gives -1, 99 gives 0, 299 gives 1 and 749 gives 2.
int BasePlayer::SparksOf(int level) { return level >= 749 ? 2 : level >= 299 ? 1 : level >= 99 ? 0 : -1; }

void BasePlayer::SetParticles() {
  constexpr int ofSpecialBorders = 3;
  // Exactly one kind can match. Border 310 lights index 1, the king's -1 lights index 3, and a low
  // level gives -1, which equals no index and so turns all of them off.
  const int kind = border_ < 0 ? ofSpecialBorders : SparksOf(border_);
  for (std::size_t i = 0; i < particles.size(); ++i) {
    Show(particles[i], canEnableParticle_ && static_cast<int>(i) == kind);
  }
}

void BasePlayer::SetVip(bool vip, bool vipm) {
  // If both are set, VIP+ wins.
  if (vip || vipm) Draw(vipImage, Picture::Named(vip ? "icons/vip-plus" : "icons/vip"));
  Show(vipImage, vip || vipm);
}

void BasePlayer::SetLevel(bool canShowLevel) {
  Write(currentLevelText, std::to_string(level));
  Show(currentLevelObj, canShowLevel);
}

void BasePlayer::SetTournamentBooster(float multiplier) {
  Write(tournamentBoosterMultiplierText, ShortFactorText(FormatNumber(multiplier, 2)));
  // Whether a tournament runs is read only now, so a later start or end shows only after another
  // call.
  Show(tournamentBoosterObj, TournamentManager::isTournamentRunning && multiplier > 0);
}

void BasePlayer::ShowRemoveButton(bool canRemove) { Show(removeBtn, canRemove); }

void BasePlayer::ShowReaction(const Picture& reaction) {
  Draw(reactionImage, reaction);
  Show(reactionImage, true);
  // A reaction that comes while the animation still plays changes the picture but doesn't start
  // the movement again.
  if (reactionAnimation && !reactionAnimation->IsPlaying()) reactionAnimation->Play();
}

void BasePlayer::ShowBot(bool state, bool isMasked) {
  isBot = state;
  dontShowProfile = isMasked;
  // A masked person looks like a computer player while `isBot` can stay false, so code that asks
  // `isBot` still sees a person.
  looksLikeBot_ = state || isMasked;
  ShowMarks();
}

// Works from both stored flags, so `SetVerifyImage` and `ShowBot` may be called in either order.
void BasePlayer::ShowMarks() {
  Show(isBotObj, looksLikeBot_);
  Show(verifyClient, isVerified_ && !looksLikeBot_);
}

void BasePlayer::ShowOtherPlayerSyncingUI(bool state) { Show(syncingBanner, state); }

void BasePlayer::ShowLowConnectionUI(bool state) {
  // A table that has closed doesn't mark slow connections any more, because its timers no longer run and the mark would
  // stay.
  state = state && IsShown();
  Show(playerDC, state);
  if (!state) return;
  StartRoutine([this]() -> Routine {
    co_await Seconds(3);
    Show(playerDC, false);
  });
}

void BasePlayer::SetLights(int lightCount) {
  // With `lightCount` 2, lights 0 and 1 are on; 0 turns all of them off.
  for (std::size_t i = 0; i < lights.size(); ++i) Show(lights[i], static_cast<int>(i) < lightCount);
}

// `reportedId_` is kept, so emptying the seat doesn't allow a second report if the same player
// sits down here again.
void BasePlayer::ResetPlayer() {
  playerIndex = -1;
  playerId.clear();
  for (const Ref<Object>& mark :
       {playerDC, syncingBanner, playerKick, playerKickTimer, reportBtn, tournamentBoosterObj}) {
    Show(mark, false);
  }
  isVerified_ = looksLikeBot_ = false;
  ShowMarks();
  Show(myTurnImage, false);
  if (myTurnParticle) myTurnParticle->Stop();
}

void BasePlayer::ShowReportButton(bool isShown) { Show(reportBtn, isShown && playerId != reportedId_); }

void BasePlayer::ReportUser() {
  // Set before the report is sent, so that `ShowReportButton` keeps the button hidden in the
  // meantime.
  reportedId_ = playerId;
  Show(reportBtn, false);
  // The callback takes the report back. By then this object may be gone or another player may have
  // been reported, so it checks both. The button returns only if the same player still sits here.
  TableDoor::instance->Report(playerId, [self = Ref<BasePlayer>(*this), id = playerId] {
    if (!self || self->reportedId_ != id) return;
    self->reportedId_.clear();
    self->ShowReportButton(self->playerId == id);
  });
}

void BasePlayer::ShowKick(bool isShown) {
  Show(playerKick, isShown);
  // Hiding the timer also gives the vote back, because `OnClickDontPlay` takes a visible timer as
  // a vote already cast.
  Show(playerKickTimer, false);
}

void BasePlayer::SetKickTime(int seconds) {
  // Seconds that arrive before the vote are dropped, since the timer isn't visible yet.
  if (playerKickTimer && playerKickTimer->IsActive()) Write(playerKickTimerText, std::to_string(seconds));
}

void BasePlayer::OnClickDontPlay() {
  // Votes against the player at this seat. Each player has one vote, which they keep if it couldn't be sent.
  if (!playerKickTimer->IsActive()) playerKickTimer->SetActive(TableDoor::instance->VoteOut(playerId));
}

// Needs the speech bubble's text and animation, which are used without a check. `None` leaves the
// bubble as it is; `ShowObligate(false)` closes it.
void BasePlayer::ChooseObligate(ObligateType type, int obligationAmount, Color color, bool playAudio) {
  AudioManager& audio = *AudioManager::instance;
  Sound sound;
  switch (type) {
    case ObligateType::None:
      return;
    case ObligateType::Obligate:
      obligateText->Set(Words::Same(std::to_string(obligationAmount)));
      sound = audio.PickShelemObligateAudio(obligationAmount);
      break;
    case ObligateType::Pass:
      obligateText->Set({.fa = "پاس", .en = "Pass"});
      if (playAudio) sound = audio.PickRandomShelemPassAudio();
      break;
    case ObligateType::Shelem:
      obligateText->Set({.fa = "شلم", .en = "Shelem"});
      sound = audio.hokmChoice;
      break;
  }
  obligateText->GetObject().Get<Text>().color = color;
  // An empty sound keeps the bubble silent, even if a clip was picked above.
  ShowObligate(true, playAudio ? sound : Sound());
}

void BasePlayer::ShowObligate(bool canShow, const Sound& audioClip) {
  // Stores the new state and gets the old one in one step. Two bids in a row play "bid-open" and
  // then "bid-again"; hiding a bubble that isn't shown plays nothing.
  const bool wasShown = std::exchange(showsObligate_, canShow);
  if (canShow) {
    obligateAnim->Play(wasShown ? "bid-again" : "bid-open");
  } else if (wasShown) {
    obligateAnim->Play("bid-close");
  }
  if (audioClip) PlaySound(audioClip);
}

void BasePlayer::OnClickAvatar(bool goToAvatarSection) {
  // Computer players have a profile only if they are residents, and a masked person's stays
  // closed.
  const bool hasProfile = (!isBot || isResident) && !dontShowProfile;
  if (hasProfile && ProfileDoor::instance) ProfileDoor::instance->Open(playerId, goToAvatarSection);
}

void BasePlayer::OpenPlayerPanel() {
  if (playerId != OwnId()) ShowProfile();
}

void BasePlayer::CopyID() {
  // Without an ID the clipboard keeps its content and no message appears.
  if (!id || id->text.empty()) return;
  Application::SetClipboard(id->text);
  Tell({.fa = "شناسهٔ شما کپی شد", .en = "ID copied"});
}

void BasePlayer::OnEnable() {
  // Reads the player's own picture and border anew each time the object is shown, so changes made
  // elsewhere appear.
  if (isOwn) ShowOwn();
  SetParticles();
}

void BasePlayer::OnDisable() {
  // Hides the reaction and the mark for a slow connection when the table closes, because the timers that would hide
  // them later stop then.
  Show(reactionImage, false);
  Show(playerDC, false);
}

}  // namespace veloria
