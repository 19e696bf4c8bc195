#include "lobby/CategoryManager.h"

#include "app/GameManager.h"
#include "engine/scene/SceneFiles.h"
#include "lobby/OfflineGameMode.h"
#include "lobby/SnapScrollHelper.h"
#include "lobby/SnapScrollManager.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(CategoryManager)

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
  const int level = GameManager::instance->Level();
  const CategoryItem* first = nullptr;
  for (const Ref<CategoryItem>& item : offlineCategoryItems) {
    item->hasMaps = false;
    for (const OfflineMapRecord& map : UIManager::instance->currentOfflineGameModeInfo) {
      if (map->mapType != item->model.categoryType) continue;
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
  for (const Ref<OfflineGameMode>& card : UIManager::instance->offlineGameMode) {
    const bool isListed = card->info->mapType == mapType;
    card->GetObject().SetActive(isListed);
    if (isListed) listed.push_back(card->info.get());
  }
  for (const Ref<CategoryItem>& item : offlineCategoryItems) item->ShowCurrent(item->categoryIndex == openIndex_);
  SnapScrollManager::Instance->OpenAtBestMap(categoryIndex, listed);
  SnapScrollHelper& list = *UIManager::instance->snapScrollHelpers.at(0);
  list.index = categoryIndex;
  if (list.IsShown()) list.Reopen();
}

void CategoryManager::GotoOfflineMap(MapType mapType, int mapIndex) {
  for (const Ref<CategoryItem>& item : offlineCategoryItems) {
    if (item->model.categoryType != mapType) continue;
    OnClickOfflineCategory(item->categoryIndex, mapType);
    int position = 0;
    for (const Ref<OfflineGameMode>& card : UIManager::instance->offlineGameMode) {
      if (card->info->index == mapIndex) {
        SnapScrollManager::Instance->lastActiveIndexes.at(static_cast<std::size_t>(item->categoryIndex)) = position;
      }
      if (card->GetObject().IsActive()) ++position;
    }
    SnapScrollHelper& list = *UIManager::instance->snapScrollHelpers.at(0);
    if (list.IsShown()) list.Reopen();
    return;
  }
}

}  // namespace veloria
