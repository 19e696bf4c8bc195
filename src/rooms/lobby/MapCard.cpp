/*
 * Fills a map's card and keeps it up to date. ShowMap copies what Map() returns into the card and
 * must run before the other methods, because IsEntitled, CanPlay and ShowState read the vip and
 * noFlight objects that it switches on or off. ShowState can later be repeated alone when the
 * player's money or level changes. LateUpdate derives the shade, the effects and the lock's place
 * from the card's current scale and position.
 */
#include "rooms/lobby/MapCard.h"

#include "base/FindBy.h"
#include "base/Numbers.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "games/maps/Goal.h"
#include "games/maps/MapCatalogue.h"
#include "games/progression/AchievementManager.h"
#include "player/economy/Economy.h"
#include "player/economy/VipManager.h"
#include "rewards/achievements/UIAchievement.h"
#include "rooms/lobby/MapEffect.h"
#include "ui/popups/Tell.h"

namespace veloria {

namespace {

constexpr Color affordable = Color::Hex(0xFFF8E6);
constexpr Color tooDear = Color::Hex(0xFF7A86);
constexpr float shadeOfSideCards = 0.4f;
constexpr float scaleOfSideCards = 0.84f;
constexpr float mostLockShift = 150;

// Adds up the differences of the three colour channels and ignores opacity. For example, (1, 0, 0)
// and (0.5, 0.5, 0) differ by 0.5 + 0.5 + 0 = 1.
float Difference(Color one, Color other) {
  return std::abs(one.r - other.r) + std::abs(one.g - other.g) + std::abs(one.b - other.b);
}

}  // namespace

Picture SignOf(MapType type) {
  if (type == MapType::ZoruZada) return Picture::Named("icons/game-voice");
  const CategoryModel* game = FindBy(MapCatalogue::offlineCategories, &CategoryModel::categoryType, type);
  // A game that has no offline category gets this picture too.
  return game ? game->Icon() : Picture::Named("icons/game-hokm");
}

void RefuseForLevel() { Tell(lowLevel); }

void MapCard::Describe(Type& type) {
  VELORIA_FIELDS(MapCard, mapImage, gameSign, mapName, playersCount, fee, coinReward, winCondition, winConditionTitle,
                 uIAchievement, vip, vipImage, noFlight, lvlCondition, lock, lvlConditionText, frame, frames,
                 frameColors, shade);
  VELORIA_OPTIONAL_FIELDS(MapCard, mapShine, cupReward, xpReward, anim);
  VELORIA_OPERATIONS(MapCard, CheckUserEnter);
}

void MapCard::ShowMap(Color color) {
  const MapInfo& map = Map();
  // If a game costs no entry fee, the label keeps its text, which says that the game is free.
  if (map.pay > 0) fee->text = FormatInteger(map.pay);
  winCondition->text = std::to_string(map.winCondition);
  coinReward->text = FormatInteger(map.reward);
  if (cupReward) cupReward->text = "+" + FormatInteger(map.cupReward);
  if (xpReward) xpReward->text = "+" + FormatInteger(map.expReward);
  mapName->Set(map.name);
  mapImage->picture = map.image;
  ShowEffect();
  gameSign->picture = SignOf(map.mapType);
  if (mapShine) mapShine->color = color;
  // The position of the nearest colour selects the frame, so frames and frameColors must have the
  // same order, and frameColors must not be empty. If two colours are equally near, the first one
  // wins.
  const auto nearest = std::ranges::min_element(frameColors, {}, [&](Color one) { return Difference(one, color); });
  frame->picture = frames.at(static_cast<std::size_t>(nearest - frameColors.begin()));
  noFlight->SetActive(map.active == 0);
  vip->SetActive(map.vip);
  vipImage->picture = Picture::Named(map.vipm ? "icons/vip" : "icons/vip-plus");
  lvlConditionText->text = std::to_string(map.lvlNeed);
  winConditionTitle->Set(GoalOf(map.mapType));
  ShowPlayers();
  ShowAchievement();
  // This comes last, because it reads noFlight and hasAchievement_, which the steps above set.
  ShowState();
}

void MapCard::ShowEffect() {
  AddMapEffect(Map().particle, mapImage->GetObject());
  for (Particles* particles : mapImage->GetObject().AllBelow<Particles>()) {
    // LateUpdate starts the effect when the card is near enough to the middle. The original
    // opacity is stored because LateUpdate overwrites it, and fading must always start from the
    // same value.
    particles->playsAtOnce = false;
    effect_.emplace_back(*particles, particles->color.a);
  }
}

// Can be called again when the number of won games changes. It only fills the achievement and
// notes whether there is one; ShowState decides whether it is visible.
void MapCard::ShowAchievement() {
  const Achievement* own = FindBy(AchievementManager::achievements(), &Achievement::type, Map().id);
  // Talk rooms, where people only talk, have no achievements. But a table for offline games may have the same id, and
  // its achievement must not be shown here.
  hasAchievement_ = own && Map().mapType != MapType::ZoruZada;
  if (own) uIAchievement->Init(*own, AchievementManager::GetWinCount(own->type));
}

void MapCard::ShowPlayers() {
  const MapInfo& map = Map();
  const int count = map.playersCount;
  const bool isFriendly = map.ludoGameType == LudoGameType::Friendly;
  // For these two games, a count other than 2, 3, 4 or 6 leaves the label as it was.
  if (map.mapType == MapType::Mench || map.mapType == MapType::FourBarg) {
    if (count == 6) playersCount->Set({.fa = "شش‌نفره", .en = "Six players"});
    if (count == 4 && isFriendly) playersCount->Set({.fa = "چهارنفرهٔ تیمی", .en = "Four players, teams"});
    if (count == 4 && !isFriendly) playersCount->Set({.fa = "چهارنفره", .en = "Four players"});
    if (count == 3) playersCount->Set({.fa = "سه‌نفره", .en = "Three players"});
    if (count == 2) playersCount->Set({.fa = "دونفره", .en = "Two players"});
  } else if (map.mapType == MapType::Shelem && map.haveScoreDifferenceInShelem) {
    if (map.haveYasaInShelem) {
      playersCount->Set({.fa = "با یاسا و اختلاف امتیاز", .en = "Score difference & Yasa"});
    } else {
      playersCount->Set({.fa = "با اختلاف امتیاز", .en = "Score difference"});
    }
  } else if (map.mapType == MapType::HokmThree && count == 3) {
    playersCount->Set({.fa = "3 بازیکن و کامپیوتر", .en = "3 players + computer"});
  } else {
    const std::string number = std::to_string(count);
    // Four players form two teams except in shedding games, so a count of 4 gives "4 players, 2
    // teams" or just "4 players".
    const bool hasTeams = count == 4 && !IsShedding(map.mapType);
    playersCount->Set({.fa = number + " بازیکن" + (hasTeams ? "، 2 تیم" : ""),
                       .en = number + " players" + (hasTeams ? ", 2 teams" : "")});
  }
}

bool MapCard::HasLevel() const { return Economy::Level() >= Map().lvlNeed; }

// VIP opens every map that requires a membership, while VIPm opens only those marked vipm.
bool MapCard::IsEntitled() const { return !vip->IsActive() || VipManager::VIP() || (Map().vipm && VipManager::VIPm()); }

bool MapCard::CanPlay() const { return HasLevel() && !noFlight->IsActive() && IsEntitled() && Balance() >= Price(); }

void MapCard::ShowState() {
  fee->color = Balance() < Price() ? tooDear : affordable;
  const bool hasLevel = HasLevel();
  lvlCondition->SetActive(!hasLevel);
  uIAchievement->GetObject().SetActive(hasLevel && hasAchievement_);
  const bool isOpen = hasLevel && !noFlight->IsActive();
  // The effects lie below the picture as its children, so a locked or closed map shows a still
  // picture.
  for (const auto& effect : mapImage->GetObject().Children()) effect->SetActive(isOpen);
}

void MapCard::PlayVipAnimation() {
  if (!IsEntitled()) anim->Play();
}

// Only the first reason that applies is given. A player at level 3 sees "From level 5" on a map
// that needs level 5, even if it is also closed. A fee that is too high isn't among the reasons,
// so the result can be empty although CanPlay returns false.
Words MapCard::Missing() const {
  const MapInfo& map = Map();
  const std::string level = std::to_string(map.lvlNeed);
  if (!HasLevel()) return {.fa = "از سطح " + level, .en = "From level " + level};
  if (map.active != 1) return {.fa = "فعلاً بسته", .en = "Closed for now"};
  if (!IsEntitled()) return {.fa = "فقط برای VIP", .en = "VIP only"};
  return {};
}

void MapCard::LateUpdate() {
  // 0 in the middle of the list and 1 at the side. A scale of 0.92 gives 0.08 / 0.16 = 0.5, so the
  // shade gets an opacity of 0.2.
  const float distance = Clamp01((1 - GetObject().LocalScale().x) / (1 - scaleOfSideCards));
  shade->color.a = distance * shadeOfSideCards;
  if (mapShine) mapShine->color.a = 1 - distance;
  // Only the picture of the card in the middle moves. What still flies over it fades while the card leaves the middle.
  const bool isPresent = distance < 0.6f;
  for (const auto& [particles, opacity] : effect_) {
    particles->color.a = opacity * (1 - distance);
    // Play and Stop are called only when the state has to change, not in each frame. Particles
    // that are still visible after Stop fade with the opacity above, and are removed once the card
    // is fully at the side.
    if (particles->IsPlaying() != isPresent) isPresent ? particles->Play() : particles->Stop();
    if (distance >= 1) particles->Clear();
  }
  // If only a part of a map's card is visible at the edge of the window, the lock on the card moves to the middle of
  // that part.
  const float x = GetObject().Position().x;
  const float scale = GetObject().LocalScale().x;
  // How far the card sticks out of the window, with x measured from the window's middle. In a
  // window 1000 wide, a card 400 wide with scale 1 at x = 400 sticks out by 400 + 200 - 500 = 100.
  // The lock then moves by half of this, 50, towards the middle. Dividing by the scale converts
  // the shift to the card's own units, and a card that is fully visible gives a negative value,
  // which is clamped to 0.
  const float cut = std::abs(x) + GetObject().Size().x * scale / 2 - World::Get().view.x / 2;
  lock->SetAnchoredPosition(
      {std::copysign(std::clamp(cut / scale / 2, 0.0f, mostLockShift), -x), lock->AnchoredPosition().y});
}

}  // namespace veloria
