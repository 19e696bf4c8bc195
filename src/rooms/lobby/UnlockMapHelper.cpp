#include "rooms/lobby/UnlockMapHelper.h"

#include "base/AtStart.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "engine/input/Input.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Language.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Translation.h"
#include "games/maps/MapCatalogue.h"
#include "games/progression/ExpManager.h"
#include "games/table/GameEndPanel.h"
#include "games/table/OfflineStart.h"
#include "player/clans/Clans.h"
#include "player/economy/Economy.h"
#include "rooms/lobby/CategoryManager.h"
#include "rooms/lobby/MapCard.h"
#include "rooms/lobby/OfflineMaps.h"
#include "rooms/lobby/UnlockItem.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/settings/GameSettings.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"

namespace veloria {

VELORIA_COMPONENT(UnlockMapHelper)

namespace {

constexpr int isTold = 1;
// The value with which older versions of the game marked a map that the player could now enter, but hadn't been told
// about.
constexpr int wasDue = 2;

std::string KeyOf(const MapInfo& map) { return "Unlock_" + map.id; }

// Whether the player must still be told that they can enter this map now. Until they are told, a preference stores the
// player level that has opened the map.
bool IsDue(const MapInfo& map) {
  const int mark = Preferences::GetInt(KeyOf(map));
  return map.lvlNeed > isTold && (mark == map.lvlNeed || (mark == wasDue && map.lvlNeed <= Economy::Level()));
}

// Whether the player can play on this online map at the moment. Online play may be closed, and some maps need a clan.
bool CanPlay(const OnlineGameModeInfo& map) {
  const bool isForClans = map.mapType == MapType::ClanWars;
  return GameSettings::IsOnlineOpen() && map.isEnable && !map.isPrivate && (!isForClans || Clans::HasClan());
}

VELORIA_AT_START {
  ExpManager::Register({.news = ExpManager::News::Maps,
                        .reached = [](int) { UnlockMapHelper::instance->CheckLevel(); },
                        .show = [] { return UnlockMapHelper::instance->IECheckLevel(); }});
}

}  // namespace

void UnlockMapHelper::Describe(Type& type) {
  VELORIA_FIELDS(UnlockMapHelper, unlockPanel, unlockContent, unlockItem, frames, unlockLevelLine, unlockLevelText,
                 unlockTitle, unlockKey);
  VELORIA_OPERATIONS(UnlockMapHelper, ClosePanel, GoToUnlockMap);
}

void UnlockMapHelper::CheckLevel() {
  const int level = Economy::Level();
  if (level >= 2 && level <= 20) EventUtil::SendEvent("Unlock_Panel_Level_" + std::to_string(level));
  for (const OfflineMapRecord& map : OfflineMaps::instance->currentOfflineGameModeInfo) Note(*map);
  for (const OnlineMapRecord& map : MapCatalogue::onlineGameModeInfo) Note(*map);
}

void UnlockMapHelper::Note(const MapInfo& map) {
  if (map.lvlNeed != Economy::Level() || map.active != 1 || Preferences::GetInt(KeyOf(map)) == isTold) return;
  Preferences::SetInt(KeyOf(map), map.lvlNeed);
}

std::vector<UnlockMapHelper::Unlock> UnlockMapHelper::UnannouncedMaps() {
  std::vector<Unlock> untold;
  const auto add = [&untold](const MapInfo& map, bool isOnline) {
    if (IsDue(map)) untold.push_back({KeyOf(map), map.name, map.image, map.mapType, map.index, isOnline});
  };
  for (const OfflineMapRecord& map : OfflineMaps::instance->currentOfflineGameModeInfo) add(*map, false);
  for (const OnlineMapRecord& map : MapCatalogue::onlineGameModeInfo) {
    if (CanPlay(*map)) add(*map, true);
  }
  return untold;
}

void UnlockMapHelper::Start() {
  // When the program starts, tells the player about maps that their level has made available, if they haven't been told
  // yet.
  if (!UnannouncedMaps().empty()) telling_ = StartRoutine(TellInMenu());
}

Routine UnlockMapHelper::IECheckLevel() {
  OfflineMaps::instance->MapActivate();
  if (UnannouncedMaps().empty()) co_return;
  const WindowTurn turn(WindowTurn::Rank::Gain);
  // Waits until the player has closed the window with the gift for the new level.
  co_await Until([] { return WindowTurn::IsNext(WindowTurn::Rank::Gain); });
  if (turn.HasCome()) {
    co_await TellOfMaps();
  } else if (!telling_.IsRunning()) {
    // If the player has left the menu meanwhile, tells them about the new maps when they are back there.
    telling_ = StartRoutine(TellInMenu());
  }
}

Routine UnlockMapHelper::TellInMenu() {
  const WindowTurn turn(WindowTurn::Rank::Gift);
  co_await turn.Comes();
  co_await TellOfMaps();
}

Routine UnlockMapHelper::TellOfMaps() {
  const std::vector<Unlock> maps = UnannouncedMaps();
  // There is nothing to announce if the player already knows about all maps that their level has opened.
  if (maps.empty()) co_return;
  for (const Unlock& map : maps) Preferences::SetInt(map.key, isTold);
  mapToGo_ = GameEndPanel::IsNextAwaited() ? std::nullopt : std::optional(maps.back());
  unlockKey->Set(mapToGo_ ? Words{.fa = "رفتن به بازی", .en = "Go to the game"}
                          : Words{.fa = "ادامه", .en = "Continue"});
  ShowMaps(maps);
  const std::string level = std::to_string(Economy::Level());
  unlockLevelText->text = level;
  const std::string number = " <color=#F8CB52>" + level + "</color>";
  unlockLevelLine->Set({.fa = "به سطح" + number + " رسیدید", .en = "You reached level" + number});
  const bool isOne = maps.size() == 1;
  if (const Words begun = ExpManager::BeginsAt(Economy::Level()); !begun.en.empty()) {
    unlockTitle->Set({.fa = (isOne ? "این بازی و " : "این بازی‌ها و ") + begun.fa + " برایتان باز شد",
                      .en = (isOne ? "This game and the " : "These games and the ") + begun.en + " are now open"});
  } else if (isOne) {
    unlockTitle->Set({.fa = "این بازی برایتان باز شد", .en = "This game is open to you now"});
  } else {
    unlockTitle->Set(
        {.fa = "این بازی‌ها برایتان باز شد", .en = "These games are open to you now"});
  }
  UIManager::instance->OpenPopup(unlockPanel);
  // Waits one frame, until the cards of the new maps are at their places, so that the row can be scrolled.
  co_await NextFrame();
  unlockContent->FindAbove<ScrollRect>()->SetHorizontalNormalizedPosition(IsRightToLeft() ? 0 : 1);
  for (float left = 4; left > 0 && unlockPanel->IsActive();) {
    co_await NextFrame();
    // The window waits until the player has read it. But if friends await them at the next table, or somebody calls
    // them, it closes by itself after some seconds, in which the player doesn't touch the screen: they may be
    // scrolling.
    const bool isAwaited = GameEndPanel::IsNextAwaited() || WindowTurn::IsDue(WindowTurn::Rank::Call);
    if (isAwaited && !Input::Get().IsPointerHeld()) left -= Time::DeltaTime();
  }
  ClosePanel();
}

void UnlockMapHelper::ShowMaps(const std::vector<Unlock>& maps) {
  unlockContent->DestroyChildren();
  for (std::size_t i = 0; i < maps.size(); ++i) {
    const Unlock& map = maps[i];
    Object& item = Object::Copy(unlockItem->GetObject(), unlockContent.Get());
    item.Get<UnlockItem>().Init(map.name, map.icon, frames.at(i % frames.size()), SignOf(map.mapType));
    item.Get<UnlockItem>().target->SetActive(mapToGo_ && i > 0 && i + 1 == maps.size());
    item.SetActive(true);
  }
  // Up to three new maps stand in the middle of the window. If there are more, the row can be scrolled, and a map that
  // is cut off at the edge shows this.
  constexpr std::size_t most = 3;
  Layout& row = unlockContent->Get<Layout>();
  row.gap = maps.size() < most ? 42 : maps.size() == most ? 16 : 8;
  row.fits = maps.size() > most;
  if (!row.fits) unlockContent->SetSize(unlockContent->Parent()->LocalRect().Size());
}

void UnlockMapHelper::ClosePanel() { UIManager::instance->ClosePopup(unlockPanel); }

void UnlockMapHelper::GoToUnlockMap() {
  ClosePanel();
  if (!mapToGo_) return;
  OfflineStart::instance->PlayAgain(false);
  CategoryManager& lobby = *CategoryManager::instance;
  if (mapToGo_->isOnline) {
    lobby.GotoMap(mapToGo_->mapType, mapToGo_->index);
  } else {
    UIManager::instance->OpenPanel(UIManager::instance->gameMode);
    lobby.GotoOfflineMap(mapToGo_->mapType, mapToGo_->index);
  }
}

}  // namespace veloria
