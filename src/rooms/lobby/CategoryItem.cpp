/*
 * Shows one game as a tile or tab and decides whether it can be opened. PresentCover turns the
 * game's state, the player's level and the clan reason into one cover, and Refresh, CanOpen and
 * OnClickCategory all rely on it, so look and behaviour follow the same rules. Init sets the game
 * and FindMaps the maps and level that these rules read; Refresh must run after them to show the
 * result. Later changes of the clan reason or the counters refresh the tile themselves.
 */
#include "rooms/lobby/CategoryItem.h"

#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "player/economy/Economy.h"
#include "rooms/lobby/MapCard.h"
#include "rooms/lobby/MapEffect.h"
#include "services/settings/GameSettings.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(CategoryItem)

void CategoryItem::Describe(Type& type) {
  VELORIA_FIELDS(CategoryItem, iconImage, title, titleText, locked);
  VELORIA_OPTIONAL_FIELDS(CategoryItem, current, covers, levelNeedText, texts, totalPlayersText, totalTablesText);
  VELORIA_OPERATIONS(CategoryItem, OnClickCategory);
}

void CategoryItem::Init(int index, CategoryModel category, bool isHot) {
  categoryIndex = index;
  isHotTile_ = isHot;
  model = std::move(category);
  GetObject().name = model.id;
  OnLanguage();
  title->Set(model.name);
  // Removes the animated effects, such as snow, of the game that this tile has shown before.
  iconImage->GetObject().DestroyChildren();
  AddMapEffect(model.particle, iconImage->GetObject());
}

// Until Init has set a model, the id is empty and there is no icon to choose. Init calls this too,
// so the model must be stored before.
void CategoryItem::OnLanguage() {
  if (!model.id.empty()) iconImage->picture = isHotTile_ ? model.HotIcon() : model.Icon();
}

bool CategoryItem::CanOpen(int playerLevel) const { return PresentCover(playerLevel) == CoverCount; }

// The first matching reason wins, so a game that is coming soon says so even if it has no maps.
// With levelNeed 5, level 4 gives LevelNeed, while level 5 gives the clan reason, which is
// CoverCount, meaning open, unless SetDisableCoverReason has changed it.
CategoryItem::Cover CategoryItem::PresentCover(int playerLevel) const {
  if (model.isComingSoon) return ComingSoon;
  if (model.underMaintained) return UnderMaintain;
  if (!model.isActive || !model.isEnable || !hasMaps) return NoFlight;
  return playerLevel < levelNeed ? LevelNeed : clanCover_;
}

void CategoryItem::SetDisableCoverReason(Cover reason) {
  clanCover_ = reason;
  Refresh(Economy::Level());
}

void CategoryItem::TellNextSeason(const Words& time) {
  nextSeason_ = time;
  const Words none{.fa = "فصلی نیست", .en = "No season"};
  covers.at(NoSeason)->FindBelow<Translation>()->Set(time.en.empty() ? none : time);
}

void CategoryItem::Refresh(int playerLevel) {
  // A game that is coming soon stays visible without maps; other games disappear if they are
  // disabled or have none.
  GetObject().SetActive(model.isComingSoon || (model.isEnable && hasMaps));
  const Cover cover = PresentCover(playerLevel);
  const bool canOpen = cover == CoverCount;
  locked->SetActive(!canOpen);
  iconImage->color = canOpen ? Color() : Color::Hex(0x5A659C);
  for (Object* const effect : iconImage->GetObject().Children()) effect->SetActive(canOpen);
  // For an open game, cover equals CoverCount, which is past the last reason, so no cover is
  // shown.
  for (std::size_t i = 0; i < covers.size(); ++i) covers[i]->SetActive(i == cover);
  if (levelNeedText) levelNeedText->text = std::to_string(levelNeed);
  if (!texts) return;
  // The labels stay hidden until SetCounters has delivered numbers.
  texts->SetActive(canOpen && hasCounters_ && GameSettings::CanShowOnlineCounter());
  if (!isHotTile_) titleText->align = texts->IsActive() ? Align::Reading : Align::Center;
}

// Reads the lock that Refresh has set, so call it after Refresh, or a closed game's title may get
// the wrong colour.
void CategoryItem::ShowCurrent(bool isCurrent) {
  current->SetActive(isCurrent);
  titleText->color = isCurrent            ? Color::Hex(0x8FF3E6)
                     : locked->IsActive() ? Color::Hex(0x7F8ABA)
                                          : Color::Hex(0xD5DCF8);
  titleText->font = isCurrent ? Font::Bold : Font::Regular;
}

void CategoryItem::SetCounters(int totalPlayers, int totalTables) {
  totalPlayersText->text = UIManager::SetNut(totalPlayers);
  totalTablesText->text = UIManager::SetNut(totalTables);
  hasCounters_ = true;
  Refresh(Economy::Level());
}

void CategoryItem::OnEnable() {
  // The online lobby unfolds its tiles itself.
  if (current) StartRoutine(PopUp());
}

// Lets the tabs of the offline games appear one after another.
Routine CategoryItem::PopUp() {
  constexpr float pause = 0.05f;
  Animation& animation = GetObject().Get<Animation>();
  // The tab waits as it is at the beginning of its animation.
  animation.Play();
  // Playing and stopping at once holds the tab in its first pose during the pause. The tab with
  // index 3 waits 0.15 seconds.
  animation.Stop();
  co_await Seconds(pause * static_cast<float>(categoryIndex));
  animation.Play();
}

void CategoryItem::OnClickCategory() {
  UIManager& ui = *UIManager::instance;
  // Works out the reason afresh with the present level, because the level may have risen since the
  // last Refresh.
  switch (PresentCover(Economy::Level())) {
    case CoverCount:
      return open(*this);
    case ComingSoon:
      return ui.ComingSoon();
    case UnderMaintain:
      return Tell({.fa = "این بازی اکنون در دست تعمیر است", .en = "This game is under maintenance now"});
    case NoFlight:
      return Tell({.fa = "آب و هوا ردیف نیست، فعلاً پرواز نداریم", .en = "No flight yet"});
    case NoSeason:
      if (nextSeason_.en.empty()) return Tell({.fa = "فصلی در جریان نیست", .en = "There is no season currently"});
      // The time comes first in the sentence: "In 23 hours" gives "In 23 hours a new season
      // begins".
      return Tell({.fa = nextSeason_.fa + " فصل تازه‌ای شروع می‌شود",
                   .en = nextSeason_.en + " a new season begins"});
    case NoClan:
      return Tell({.fa = "شما عضو هیچ اکیپی نیستید", .en = "You have no clan"});
    case NoClanInfo:
      return Tell({.fa = "به بخش اکیپ مراجعه کنید", .en = "Please go to the clans section"});
    case LevelNeed:
      return RefuseForLevel();
  }
}

}  // namespace veloria
