/*
 * Builds the tabs of the offline games and keeps the chosen tab, the visible map cards and the
 * scrolling list in step. A tap on a tab, the automatic first choice and a jump to a map all pass
 * through `OnClickOfflineCategory`. Tabs are numbered from 1, so an `openIndex_` of 0 means that
 * none is chosen yet.
 */
#include "lobby/CategoryManager.h"

#include "economy/Economy.h"
#include "economy/VipManager.h"
#include "engine/scene/SceneFiles.h"
#include "lobby/OfflineGameMode.h"
#include "lobby/OfflineMaps.h"
#include "ui/scroll/SnapScrollHelper.h"
#include "ui/scroll/SnapScrollManager.h"

namespace veloria {

VELORIA_COMPONENT(CategoryManager)

namespace {

// A map marked `vip` needs `VIP`, or `VIPm` if its `vipm` is set too. Coins are only compared
// here, not spent.
bool CanEnter(const OfflineGameModeInfo& map) {
  return Economy::Level() >= map.lvlNeed && map.active != 0 &&
         (!map.vip || VipManager::VIP() || (map.vipm && VipManager::VIPm())) && Economy::Coin() >= map.pay;
}

}  // namespace

void CategoryManager::Describe(Type& type) {
  type.Field("offlineCategoryContent", &CategoryManager::offlineCategoryContent);
}

void CategoryManager::InitOfflineCategories(std::vector<CategoryModel> categories) {
  offlineCategoryItems.clear();
  for (CategoryModel& category : categories) {
    CategoryItem& item = Instantiate("main/game-tab", &*offlineCategoryContent).Get<CategoryItem>();
    item.Init(static_cast<int>(offlineCategoryItems.size()) + 1, std::move(category));
    offlineCategoryItems.emplace_back(item);
  }
}

void CategoryManager::CheckOfflineCategoryItems() {
  const int level = Economy::Level();
  const CategoryItem* first = nullptr;
  for (const Ref<CategoryItem>& item : offlineCategoryItems) {
    item->hasMaps = false;
    for (const OfflineMapRecord& map : OfflineMaps::instance->currentOfflineGameModeInfo) {
      if (map->mapType != item->model.categoryType) continue;
      // The first match sets the level and later ones can only lower it: maps that need 7, 4 and 9
      // give 4.
      item->levelNeed = item->hasMaps ? std::min(item->levelNeed, map->lvlNeed) : map->lvlNeed;
      item->hasMaps = true;
    }
    item->Refresh(level);
    item->ShowCurrent(item->categoryIndex == openIndex_);
    if (!first && item->CanOpen(level)) first = item.Get();
  }
  if (openIndex_ == 0 && first) OnClickOfflineCategory(first->categoryIndex, first->model.categoryType);
}

void CategoryManager::OnClickOfflineCategory(int categoryIndex, MapType mapType) {
  openIndex_ = categoryIndex;
  std::vector<const OfflineGameModeInfo*> listed;
  for (const Ref<OfflineGameMode>& card : OfflineMaps::instance->offlineGameMode) {
    const bool isListed = card->info->mapType == mapType;
    card->GetObject().SetActive(isListed);
    if (isListed) listed.push_back(card->info.get());
  }
  for (const Ref<CategoryItem>& item : offlineCategoryItems) item->ShowCurrent(item->categoryIndex == openIndex_);
  // Must come before `Reopen`, so that the place is stored when the list opens again.
  OpenAtBestMap(categoryIndex, listed);
  SnapScrollHelper& list = *OfflineMaps::instance->snapScrollHelper;
  list.index = categoryIndex;
  if (list.IsShown()) list.Reopen();
}

void CategoryManager::OpenAtBestMap(int categoryIndex, const std::vector<const OfflineGameModeInfo*>& maps) {
  // Only the first visit picks a map, so later ones keep the stored place. A visit that finds no
  // map to enter counts too.
  if (!visited_.insert(categoryIndex).second) return;
  const auto best = std::find_if(maps.rbegin(), maps.rend(), [](const auto* map) { return CanEnter(*map); });
  if (best == maps.rend()) return;
  // If the fourth of five maps is the last that can be entered, `rend() - best` is 4 and the index
  // 3.
  SnapScrollManager::Instance->lastActiveIndexes[categoryIndex] = static_cast<int>(maps.rend() - best) - 1;
}

void CategoryManager::GotoOfflineMap(MapType mapType, int mapIndex) {
  for (const Ref<CategoryItem>& item : offlineCategoryItems) {
    if (item->model.categoryType != mapType) continue;
    // Decides which cards are active, so it must run before they are counted below.
    OnClickOfflineCategory(item->categoryIndex, mapType);
    int position = 0;
    for (const Ref<OfflineGameMode>& card : OfflineMaps::instance->offlineGameMode) {
      if (card->info->index == mapIndex) {
        // Replaces the place that a first visit has just stored. Hidden cards don't count: the
        // third active card gets 2.
        SnapScrollManager::Instance->lastActiveIndexes[item->categoryIndex] = position;
      }
      if (card->GetObject().IsActive()) ++position;
    }
    SnapScrollHelper& list = *OfflineMaps::instance->snapScrollHelper;
    // The click above reopened the list before this place was known.
    if (list.IsShown()) list.Reopen();
    return;
  }
}

}  // namespace veloria
