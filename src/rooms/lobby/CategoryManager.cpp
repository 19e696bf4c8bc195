/*
 * Carries out requests to play somewhere, offline or online. Most online requests hand
 * OnlineDoor::play->ConnectToLobby a callback that acts on the lobby, which Online builds on first
 * use. Offline, InitOfflineCategories creates the tabs and must run before
 * CheckOfflineCategoryItems, which gives them their maps and the player's level.
 * OnClickOfflineCategory then records the open tab in openIndex_ and lets OfflineMaps show the
 * maps of that game.
 */
#include "rooms/lobby/CategoryManager.h"

#include "engine/Describe.h"
#include "engine/scene/SceneFiles.h"
#include "games/maps/MapCatalogue.h"
#include "player/economy/Economy.h"
#include "rooms/lobby/OfflineMaps.h"
#include "rooms/lobby/OnlineUIManager.h"
#include "rooms/lobby/ZoruZadaRules.h"
#include "ui/lists/scrolling/SnapScrollHelper.h"

namespace veloria {

VELORIA_COMPONENT(CategoryManager)

void CategoryManager::Describe(Type& type) {
  VELORIA_FIELDS(CategoryManager, offlineCategoryContent, onlineLobby);
  VELORIA_OPERATIONS(CategoryManager, PlayOnline, GotoFirstMap, GotoUnoMap, GotoDuelMap);
}

void CategoryManager::Awake() {
  OnlineDoor::opened.Add(*this, [this] { Online().OpenOnlineGamePanel(); });
  OnlineDoor::lobby = this;
}

OnlineUIManager& CategoryManager::Online() {
  // An object without children means that the lobby isn't built yet, so it is built just once. The
  // first child is taken to be the lobby, so nothing else may be put into onlineLobby before it.
  if (onlineLobby->Children().empty()) BuildPart("main/online-lobby", *onlineLobby);
  return onlineLobby->Children().front()->Get<OnlineUIManager>();
}

void CategoryManager::PlayOnline() { OnlineDoor::play->ConnectToLobby(nullptr); }

void CategoryManager::GotoMap(MapType mapType, int mapIndex) {
  OnlineDoor::play->ConnectToLobby([=, this] { Online().GotoMap(mapType, mapIndex); });
}

void CategoryManager::GotoFirstMap() {
  SnapScrollHelper& list = *OfflineMaps::instance->snapScrollHelper;
  list.StartRoutine(list.GoToMap(1, true));
}

void CategoryManager::GotoUnoMap() {
  // If the catalogue has no such map, nothing happens, and no connection is attempted.
  if (const OnlineMapRecord map = MapCatalogue::FindOnlineMap("SevenDevils")) GotoMap(map->mapType, map->index);
}

void CategoryManager::GotoDuelMap() {
  const std::vector<OnlineMapRecord>& maps = MapCatalogue::onlineGameModeInfo;
  // The first enabled duel in the catalogue's order is taken.
  const auto duel = std::ranges::find_if(
      maps, [](const OnlineMapRecord& map) { return map->isEnable && map->mapType == MapType::Duel; });
  if (duel != maps.end()) StartMap(**duel);
}

void CategoryManager::StartMap(const OnlineGameModeInfo& map) {
  // The callback keeps its own copy of the map, because the caller's reference may no longer be
  // valid when it runs.
  OnlineDoor::play->ConnectToLobby([this, map] { Online().StartMap(map); });
}

void CategoryManager::OpenGame(MapType game) {
  OnlineDoor::play->ConnectToLobby([=, this] { Online().TapCategory(game); });
}

void CategoryManager::ShowMap(const OnlineGameModeInfo& map) { Online().ShowMap(map); }

void CategoryManager::AcceptTalkRules(std::function<void()> onDone) { ZoruZadaRules::Show(std::move(onDone)); }

void CategoryManager::InitOfflineCategories(std::vector<CategoryModel> categories) {
  offlineCategoryItems.clear();
  for (CategoryModel& category : categories) {
    CategoryItem& item = Instantiate("main/game-tab", &*offlineCategoryContent).Get<CategoryItem>();
    // The size is read before the tab is added, so the tabs are numbered 1, 2, 3 and so on. Number
    // 0 is left free, because openIndex_ uses it for "no tab selected".
    item.Init(static_cast<int>(offlineCategoryItems.size()) + 1, std::move(category));
    item.open = [this](const CategoryItem& tapped) {
      OnClickOfflineCategory(tapped.categoryIndex, tapped.model.categoryType);
    };
    offlineCategoryItems.emplace_back(item);
  }
}

void CategoryManager::CheckOfflineCategoryItems() {
  const int level = Economy::Level();
  const CategoryItem* first = nullptr;
  for (const Ref<CategoryItem>& item : offlineCategoryItems) {
    item->FindMaps(OfflineMaps::instance->currentOfflineGameModeInfo);
    item->Refresh(level);
    item->ShowCurrent(item->categoryIndex == openIndex_);
    if (!first && item->CanOpen(level)) first = item.Get();
  }
  // A tab that is already open stays open, so later updates don't undo the player's choice.
  if (openIndex_ == 0 && first) OnClickOfflineCategory(first->categoryIndex, first->model.categoryType);
}

void CategoryManager::OnClickOfflineCategory(int categoryIndex, MapType mapType) {
  openIndex_ = categoryIndex;
  for (const Ref<CategoryItem>& item : offlineCategoryItems) item->ShowCurrent(item->categoryIndex == openIndex_);
  // The tab's number also serves as the slot under which the list remembers its scroll position
  // for this game.
  OfflineMaps::instance->ShowMaps(mapType, categoryIndex);
}

void CategoryManager::GotoOfflineMap(MapType mapType, int mapIndex) {
  for (const Ref<CategoryItem>& item : offlineCategoryItems) {
    if (item->model.categoryType != mapType) continue;
    // If the player can't open this game, a message tells them why, as if they had tapped the game's tab.
    if (!item->CanOpen(Economy::Level())) return item->OnClickCategory();
    // The game must be selected first, because the list looks for the map only among the cards
    // that it currently shows.
    OnClickOfflineCategory(item->categoryIndex, mapType);
    OfflineMaps::instance->GotoMap(mapIndex);
    return;
  }
}

}  // namespace veloria
