/*
 * Shows one offline map and leads a tap on it to the game. OfflineInit must run first, since the
 * tap, the fee and the level all read the record that it stores. A tap passes through
 * CheckUserEnter, the routine CheckForReward, StartMap and OpenMap. The cards share the static
 * CanOpenMap, which blocks taps while a start is in progress, and the routine handle and the
 * answer kept in OfflineMaps, so at most one card waits for the player's consent.
 */
#include "lobby/OfflineGameMode.h"

#include "base/Numbers.h"
#include "economy/Economy.h"
#include "economy/VipManager.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "games/table/OfflineStart.h"
#include "lobby/CategoryManager.h"
#include "lobby/OfflineMaps.h"
#include "ui/UIManager.h"
#include "ui/language/LanguageManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(OfflineGameMode)

namespace {

constexpr Color affordable = Color::Hex(0xFFF8E6);
constexpr Color tooDear = Color::Hex(0xFF7A86);
constexpr float shadeOfSideCards = 0.4f;
constexpr float scaleOfSideCards = 0.84f;
constexpr float lockShift = 150;

// Sums the gaps of the three channels and ignores alpha: (1, 0.5, 0) and (0.5, 0.5, 0.5) differ by
// 0.5 + 0 + 0.5 = 1.
float Difference(Color one, Color other) {
  return std::abs(one.r - other.r) + std::abs(one.g - other.g) + std::abs(one.b - other.b);
}

void RefuseForLevel() {
  // StartMap has set this to false by the time it refuses, and without the reset no card would
  // react to a tap again.
  OfflineGameMode::CanOpenMap = true;
  UIManager::instance->OpenErrorPanel("Not Enough LVL", "سطح شما برای ورود به این نقشه کافی نیست");
}

}  // namespace

void OfflineGameMode::Describe(Type& type) {
  type.Field("mapImage", &OfflineGameMode::mapImage);
  type.Field("gameSign", &OfflineGameMode::gameSign);
  type.OptionalField("mapShine", &OfflineGameMode::mapShine);
  type.Field("mapName", &OfflineGameMode::mapName);
  type.Field("playersCount", &OfflineGameMode::playersCount);
  type.Field("fee", &OfflineGameMode::fee);
  type.Field("coinReward", &OfflineGameMode::coinReward);
  type.OptionalField("cupReward", &OfflineGameMode::cupReward);
  type.OptionalField("xpReward", &OfflineGameMode::xpReward);
  type.Field("winCondition", &OfflineGameMode::winCondition);
  type.Field("winConditionTitle", &OfflineGameMode::winConditionTitle);
  type.Field("vip", &OfflineGameMode::vip);
  type.Field("vipImage", &OfflineGameMode::vipImage);
  type.Field("noFlight", &OfflineGameMode::noFlight);
  type.Field("lvlCondition", &OfflineGameMode::lvlCondition);
  type.Field("lock", &OfflineGameMode::lock);
  type.Field("lvlConditionText", &OfflineGameMode::lvlConditionText);
  type.OptionalField("anim", &OfflineGameMode::anim);
  type.Field("frame", &OfflineGameMode::frame);
  type.Field("frames", &OfflineGameMode::frames);
  type.Field("frameColors", &OfflineGameMode::frameColors);
  type.Field("shade", &OfflineGameMode::shade);
  type.Operation("CheckUserEnter", &OfflineGameMode::CheckUserEnter);
}

void OfflineGameMode::OfflineInit(OfflineMapRecord map) {
  info = std::move(map);
  fee->text = FormatInteger(info->pay);
  // Has to happen before OfflineMaps::SetOfflineGameMode calls ChangeMapsFeeLanguage, which it
  // does once all cards are filled.
  if (info->pay == 0) LanguageManager::instance->freeList.push_back(fee);
  winCondition->text = std::to_string(info->winCondition);
  coinReward->text = FormatInteger(info->reward);
  // The rewards for cups and experience are optional fields, so a card may lack these texts.
  if (cupReward) cupReward->text = "+" + FormatInteger(info->cupReward);
  if (xpReward) xpReward->text = "+" + FormatInteger(info->expReward);
  mapName->Set(info->nameFa, info->nameEn);
  mapImage->picture = info->image;
  if (CategoryManager::Instance) {
    // The sign of the game comes from the category tile of the same type. Without a matching tile
    // the picture stays as it was; if several match, the last one wins.
    for (const Ref<CategoryItem>& item : CategoryManager::Instance->offlineCategoryItems) {
      if (item->model.categoryType == info->mapType) gameSign->picture = item->model.iconFa;
    }
  }
  if (mapShine) mapShine->color = info->bgColor;
  if (!frames.empty()) {
    // The position of the nearest colour is also the position of its picture, so frames needs an
    // entry for each entry of frameColors. On a tie the earlier colour wins.
    const auto nearest = std::min_element(frameColors.begin(), frameColors.end(), [&](Color one, Color other) {
      return Difference(one, info->bgColor) < Difference(other, info->bgColor);
    });
    frame->picture = frames.at(static_cast<std::size_t>(nearest - frameColors.begin()));
  }
  noFlight->SetActive(info->active == 0);
  vip->SetActive(info->vip);
  vipImage->picture = Picture::Named(info->vipm ? "icons/vip" : "icons/vip-plus");
  ShowLevel(Economy::Level());
  switch (info->mapType) {
    case MapType::Shelem:
      winConditionTitle->Set("امتیاز برنده", "Points To Win");
      break;
    case MapType::Mench:
      winConditionTitle->Set("مهره برنده", "Pieces To Win");
      break;
    default:
      winConditionTitle->Set("دست برنده", "Win Game");
  }
  ShowPlayers();
}

// For Mench and FourBarg, counts other than 2, 4 and 6 leave the text unchanged. A Shelem map with
// score difference names its rules instead of the number of players. All other maps get the plain
// number, where 4 means two teams: 3 gives "3 players" and 4 gives "4 players, 2 teams".
void OfflineGameMode::ShowPlayers() {
  const int count = info->playersCount;
  const bool isFriendly = info->ludoGameType == LudoGameType::Friendly;
  if (info->mapType == MapType::Mench || info->mapType == MapType::FourBarg) {
    if (count == 6) playersCount->Set("شش نفره", "Six Players");
    if (count == 4 && isFriendly) playersCount->Set("چهار نفره تیمی", "Four Players Friendly");
    if (count == 4 && !isFriendly) playersCount->Set("چهار نفره", "Four Players");
    if (count == 2) playersCount->Set("دو نفره", "Two Players");
  } else if (info->mapType == MapType::Shelem && info->haveScoreDifferenceInShelem) {
    if (info->haveYasaInShelem) {
      playersCount->Set("قابلیت اختلاف امتیاز و یاسا", "Score Difference & Yasa");
    } else {
      playersCount->Set("قابلیت اختلاف امتیاز", "Score Difference");
    }
  } else {
    const std::string number = std::to_string(count);
    const bool hasTeams = count == 4;
    playersCount->Set(number + " بازیکن" + (hasTeams ? "، 2 تیم" : ""),
                      number + " players" + (hasTeams ? ", 2 teams" : ""));
  }
}

// Coins equal to the fee are enough: for a fee of 500, 499 coins make it red and 500 do not.
void OfflineGameMode::ShowFee(int coins) { fee->color = coins < info->pay ? tooDear : affordable; }

bool OfflineGameMode::HasLevel() const { return Economy::Level() >= info->lvlNeed; }

// Uses the same bound as HasLevel: a player exactly at the needed level sees no condition.
void OfflineGameMode::ShowLevel(int level) {
  lvlConditionText->text = std::to_string(info->lvlNeed);
  lvlCondition->SetActive(level < info->lvlNeed);
}

void OfflineGameMode::LateUpdate() {
  // Turns the card's scale into 0 for the middle and 1 for the side. A scale of 0.92 gives 0.08 /
  // 0.16 = 0.5, hence a shade of 0.2, half the shine and a lock moved by 75. Scales below 0.84 or
  // above 1 are clamped.
  const float distance = Clamp01((1 - GetObject().LocalScale().x) / (1 - scaleOfSideCards));
  shade->color.a = distance * shadeOfSideCards;
  if (mapShine) mapShine->color.a = 1 - distance;
  // Of a card at the side only an edge is seen, and there the lock must be.
  lock->SetAnchoredPosition(
      {std::copysign(distance * lockShift, -GetObject().Position().x), lock->AnchoredPosition().y});
}

// The level is checked before the popup can open, so that a player who can't enter isn't asked
// first. StartMap checks it again because it can also be called directly.
void OfflineGameMode::CheckUserEnter() {
  if (!CanOpenMap || OfflineStart::instance->IsStarting()) return;
  if (!HasLevel()) return RefuseForLevel();
  RoutineHandle& waiting = OfflineMaps::instance->waitPopup;
  // The handle belongs to the whole list. A question left unanswered at another card would
  // otherwise keep its routine waiting, and one consent would then start both maps.
  waiting.Stop();
  waiting = StartRoutine(CheckForReward());
}

Routine OfflineGameMode::CheckForReward() {
  OfflineMaps& maps = *OfflineMaps::instance;
  // Cleared before the popup opens, or the consent given for an earlier map would count for this
  // one.
  maps.mapAccept = false;
  CanOpenMap = true;
  // Maps with a reward skip the question and go on to StartMap at once. The wait has no end of its
  // own: it lasts until the player accepts or the next accepted tap stops the routine.
  if (info->reward == 0) {
    UIManager::instance->OpenPopup(maps.enterMapPopUp);
    co_await Until([&maps] { return maps.mapAccept; });
  }
  StartMap();
}

void OfflineGameMode::StartMap() {
  if (!CanOpenMap) return;
  // Every way out of this method has to set it to true again: RefuseForLevel does so, as do the
  // branch for closed maps and OpenMap.
  CanOpenMap = false;
  if (!HasLevel()) return RefuseForLevel();
  UIManager& ui = *UIManager::instance;
  if (info->active != 1) {
    CanOpenMap = true;
    ui.OpenErrorPanel("Weather is Bad We Can't Flight", "هوا خوب نیست ، نمی توانیم پرواز کنیم");
    return;
  }
  OpenMap();
}

void OfflineGameMode::OpenMap() {
  CanOpenMap = true;
  // The badge was switched on in OfflineInit from info->vip, so it tells here which kind of start
  // the map needs.
  if (vip->IsActive()) {
    // Either membership is enough if the map names it: with both vip and vipm set, VIPm alone lets
    // the player in, while with vip alone only VIP does.
    const bool canEnter = (info->vip && VipManager::VIP()) || (info->vipm && VipManager::VIPm());
    if (!canEnter) anim->Play();
    OfflineStart::instance->StartVipNewGame(info->index);
  } else {
    OfflineStart::instance->StartNewGAme(info->index);
  }
}

}  // namespace veloria
