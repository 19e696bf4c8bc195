/*
 * Fills the online lobby with one tile per game category and keeps the tiles in step with what the
 * server, the clan and the season report. Awake builds the tiles first, because its subscriptions
 * and the direct calls after them all walk through categoryItems. Later news arrives through those
 * subscriptions and is written into the existing tiles. Opening a game goes through
 * RejoinToCategory, which connects first and shows the maps afterwards. The maps page is built on
 * first use, so maps_ can be empty until then.
 */
#include "rooms/lobby/OnlineUIManager.h"

#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Text.h"
#include "engine/platform/Application.h"
#include "engine/scene/SceneFiles.h"
#include "engine/text/RemainingTime.h"
#include "games/maps/MapCatalogue.h"
#include "games/maps/OnlineDoor.h"
#include "player/clans/ClanSeason.h"
#include "player/clans/Clans.h"
#include "player/economy/Economy.h"
#include "rooms/lobby/OnlineGameMode.h"
#include "rooms/lobby/OnlineMaps.h"
#include "services/settings/GameSettings.h"
#include "ui/UIManager.h"
#include "ui/menu/MenuWidgets.h"

namespace veloria {

VELORIA_COMPONENT(OnlineUIManager)

namespace {

constexpr int clanLevel = 20;  // the player level at which clans become available

}  // namespace

void OnlineUIManager::Describe(Type& type) {
  VELORIA_FIELDS(OnlineUIManager, categoryContent, hotCategory, allPlayers, allPlayersBox, pingObj);
}

void OnlineUIManager::Awake() {
  InitCategories();
  OnlineDoor::counted.Add(*this, [this] { ShowCounters(); });
  OnlineDoor::categoriesTuned.Add(*this, [this] { TuneCategories(); });
  OnlineDoor::seasonTold.Add(*this, [this] { InitDuelsMode(); });
  Clans::changed.Add(*this, [this] { InitDuelsMode(); });
  ClanSeason::changed.Add(*this, [this] { InitDuelsMode(); });
  // The icon for the quality of the connection appears when the server answers for the first time. It stays visible
  // when the connection is lost, to show that.
  OnlineDoor::pinged.Add(*this, [this](int milliseconds) {
    // A negative time leaves the icon as it is, so it neither appears before the first answer nor
    // disappears later.
    if (milliseconds >= 0) pingObj->SetActive(true);
  });
  allPlayersBox->SetActive(false);
  // The server may have told which games are open before the lobby was built, so this is shown at once.
  TuneCategories();
  // With a count of 0 the box stays hidden until the next counters arrive.
  if (OnlineDoor::counters.allPlayers > 0) ShowCounters();
  InitDuelsMode();
  if (Application::IsDebug()) Instantiate("devtools/devils-options", categoryContent->Parent()).MoveFirst();
}

void OnlineUIManager::InitDuelsMode() {
  CategoryItem::Cover cover = CategoryItem::CoverCount;
  // The order decides which reason is shown: without a running season the tile says so, even if
  // the player has no clan either. CoverCount stays when no reason applies.
  if (!OnlineDoor::season.isActive) {
    cover = CategoryItem::NoSeason;
  } else if (Clans::data.clansData.empty()) {
    cover = CategoryItem::NoClanInfo;
  } else if (!Clans::HasClan()) {
    cover = CategoryItem::NoClan;
  }
  // Loads the data of the player's clan, unless they were already loaded since the game was started.
  if (cover == CategoryItem::NoClanInfo && !Clans::isKnown && Economy::Level() >= clanLevel) Clans::Load();
  for (const Ref<CategoryItem>& item : categoryItems) {
    if (item->model.categoryType != MapType::ClanWars) continue;
    // The time is told only while the next season is awaited. Otherwise empty words replace a time
    // that was set earlier.
    const bool isNextKnown = ClanSeason::IsKnown() && ClanSeason::Status() == SeasonStatus::nextSeason;
    item->TellNextSeason(isNextKnown ? TellTimeUntil(ClanSeason::RemainedSeconds()) : Words());
    item->SetDisableCoverReason(cover);
  }
  // Before the maps page is built there is nothing to switch here.
  if (maps_) maps_->SwitchDuelsMode(OnlineDoor::season.game);
}

void OnlineUIManager::InitCategories() {
  hotCategory->GetObject().SetActive(false);
  const CategoryModel* hot = nullptr;
  for (const CategoryModel& category : MapCatalogue::onlineCategories) {
    // If several categories are marked as hot, the last one gets the wide tile and the others get
    // ordinary ones.
    if (category.isHot) hot = &category;
  }
  for (const CategoryModel& category : MapCatalogue::onlineCategories) {
    const bool isHot = &category == hot;
    CategoryItem& item = isHot ? *hotCategory : Instantiate("main/game-tile", &*categoryContent).Get<CategoryItem>();
    // The size is read before the tile is added, so the first tile gets index 1, the second 2, and
    // so on.
    item.Init(static_cast<int>(categoryItems.size()) + 1, category, isHot);
    item.open = [this](const CategoryItem& tapped) { RejoinToCategory(tapped.model.categoryType); };
    categoryItems.emplace_back(item);
  }
}

void OnlineUIManager::CheckCategoryItems() {
  const int level = Economy::Level();
  for (const Ref<CategoryItem>& item : categoryItems) {
    item->FindMaps(MapCatalogue::onlineGameModeInfo);
    item->Refresh(level);
  }
}

void OnlineUIManager::TapCategory(MapType mapType) {
  for (const Ref<CategoryItem>& item : categoryItems) {
    // Takes the tile's own click path, while RejoinToCategory connects directly.
    if (item->model.categoryType == mapType) return item->OnClickCategory();
  }
}

void OnlineUIManager::OpenOnlineGamePanel() {
  // Hides the icon from an earlier connection. It returns with the next answered ping.
  pingObj->SetActive(false);
  UIManager::instance->OpenPanel(GetObject());
}

void OnlineUIManager::OnEnable() {
  // Below level 20 no season is requested here. When its data change, ClanSeason::changed runs
  // InitDuelsMode again.
  if (!OnlineDoor::season.isActive && Economy::Level() >= clanLevel) ClanSeason::Load();
  CheckCategoryItems();
  StartRoutine(PlayCategoryAnimation());
}

Routine OnlineUIManager::PlayCategoryAnimation() {
  // Flattens all tiles before the first one plays, so that later tiles don't stand at full height
  // while they wait their turn.
  for (const Ref<CategoryItem>& item : categoryItems) item->GetObject().SetLocalScale({1, 0, 1});
  for (const Ref<CategoryItem>& item : categoryItems) {
    if (!item->GetObject().IsActive()) continue;
    item->GetObject().Get<Animation>().Play();
    // Hidden tiles are skipped without a wait, so the third visible tile starts about 0.1 seconds
    // after the first.
    co_await Seconds(0.05f);
  }
}

void OnlineUIManager::TuneCategories() {
  for (const CategoryModel& tuned : MapCatalogue::ReadSwitches(OnlineDoor::categories)) {
    for (const Ref<CategoryItem>& item : categoryItems) {
      CategoryModel& known = item->model;
      if (known.id != tuned.id) continue;
      // Only these four switches are taken over. The rest of the tile's model stays, as do tiles
      // whose id isn't in the server's list.
      known.isActive = tuned.isActive;
      known.isEnable = tuned.isEnable;
      known.isComingSoon = tuned.isComingSoon;
      known.underMaintained = tuned.underMaintained;
    }
  }
  CheckCategoryItems();
}

void OnlineUIManager::ShowCounters() {
  const models::CounterResponse& counters = OnlineDoor::counters;
  allPlayersBox->SetActive(GameSettings::CanShowOnlineCounter());
  allPlayers->text = UIManager::SetNut(counters.allPlayers);
  MenuWidgets::instance->ShowOnlinePlayers(counters.allPlayers);
  // The server's list contains only games that somebody is playing, so all other games show 0 players.
  for (const Ref<CategoryItem>& item : categoryItems) {
    models::CounterCacheItemData shown;
    for (const auto& [mapType, count] : counters.categoriesCounter) {
      if (item->model.categoryType == mapType) shown = count;
    }
    item->SetCounters(shown.playersCount, shown.roomCounter);
  }
  if (maps_) maps_->ShowCounters();
}

OnlineMaps& OnlineUIManager::Maps() {
  // Later calls return the same page, so its state outlasts a change of category.
  if (!maps_) maps_ = BuildPart("main/online-maps", *GetObject().Parent()).Get<OnlineMaps>();
  return *maps_;
}

const CategoryItem* OnlineUIManager::FindCategory(MapType mapType) const {
  const auto found = std::ranges::find_if(
      categoryItems, [&](const Ref<CategoryItem>& item) { return item->model.categoryType == mapType; });
  return found == categoryItems.end() ? nullptr : found->Get();
}

void OnlineUIManager::ShowMaps(MapType mapType) {
  if (const CategoryItem* const item = FindCategory(mapType)) Maps().OpenCategory(item->model, item->categoryIndex);
}

void OnlineUIManager::ShowMap(const OnlineGameModeInfo& map) {
  ShowMaps(map.mapType);
  Maps().GotoMap(map.index);
}

void OnlineUIManager::RejoinToCategory(MapType mapType, std::function<void()> onDone) {
  const CategoryItem* const item = FindCategory(mapType);
  // For a game without a tile nothing is opened, and onDone is never called.
  if (!item) return;
  OnlineDoor::play->OpenCategory(item->model.serverId, [this, mapType, onDone = std::move(onDone)] {
    // The maps are shown before onDone runs, because GotoMap and StartMap go on to a map of this
    // category.
    ShowMaps(mapType);
    if (onDone) onDone();
  });
}

void OnlineUIManager::GotoMap(MapType mapType, int mapIndex) {
  RejoinToCategory(mapType, [this, mapIndex] { Maps().GotoMap(mapIndex); });
}

void OnlineUIManager::StartMap(const OnlineGameModeInfo& map) {
  // Copies the map, since the caller's reference may no longer be valid when the connection is
  // ready.
  RejoinToCategory(map.mapType, [this, map] {
    Maps().GotoMap(map.index);
    OnlineGameMode* const card = Maps().FindCard(map.id);
    if (!card) return;
    // Removes the waiting time before the start. Without a card the function has already returned,
    // and the waiting time remains.
    OnlineDoor::coolsUntil.erase(map.id);
    card->NewStartMap();
  });
}

}  // namespace veloria
