/*
 * Announces newly opened maps in two steps. CheckLevel queues the maps of the present level and
 * marks them in the preferences; IECheckLevel shows the queue in a popup, empties it and keeps its
 * last map, to which GoToUnlockMap leads. ExpManager is handed both steps as callbacks.
 */
#include "lobby/UnlockMapHelper.h"

#include "analytics/GameAnalyticsUtil.h"
#include "economy/Economy.h"
#include "engine/draw/Text.h"
#include "engine/platform/Preferences.h"
#include "games/table/OfflineStart.h"
#include "lobby/CategoryManager.h"
#include "lobby/OfflineMaps.h"
#include "lobby/UnlockItem.h"
#include "progression/ExpManager.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(UnlockMapHelper)

namespace {

// Registers during static initialization. The callbacks look up Instance only when they are
// called, so the component needn't exist yet, but it must by then.
const bool isFollowing = [] {
  ExpManager::Follow({.reached = [](int) { UnlockMapHelper::Instance->CheckLevel(); },
                      .show = [] { return UnlockMapHelper::Instance->IECheckLevel(); }});
  return true;
}();

}  // namespace

void UnlockMapHelper::Describe(Type& type) {
  type.Field("unlockPanel", &UnlockMapHelper::unlockPanel);
  type.Field("unlockContent", &UnlockMapHelper::unlockContent);
  type.Field("unlockItem", &UnlockMapHelper::unlockItem);
  type.Field("unlockLevelText", &UnlockMapHelper::unlockLevelText);
  type.Operation("ClosePanel", &UnlockMapHelper::ClosePanel);
  type.Operation("GoToUnlockMap", &UnlockMapHelper::GoToUnlockMap);
}

void UnlockMapHelper::CheckLevel() {
  const int level = Economy::Level();
  if (level >= 2 && level <= 20) EventUtil::SendEvent("Unlock_Panel_Level_" + std::to_string(level));
  for (const OfflineMapRecord& map : OfflineMaps::instance->currentOfflineGameModeInfo) {
    const std::string key = "Unlock_" + map->id;
    // The level must match exactly: a map with lvlNeed 5 is queued at level 5, not at 6. The
    // stored 1 keeps it from being queued again, also in a later run.
    if (map->lvlNeed != level || Preferences::GetInt(key) == 1) continue;
    Preferences::SetInt(key, 1);
    unlocks_.push_back(map);
  }
}

Routine UnlockMapHelper::IECheckLevel() {
  // Comes before the check for an empty queue, so it happens even when there is nothing to
  // announce.
  OfflineMaps::instance->MapActivate();
  if (unlocks_.empty()) co_return;
  unlockContent->DestroyChildren();
  for (const OfflineMapRecord& map : unlocks_) {
    Object& item = Object::Copy(unlockItem->GetObject(), unlockContent.Get());
    item.Get<UnlockItem>().Init(map->nameEn, map->nameFa, map->image);
    item.SetActive(true);
  }
  unlockLevelText->text = std::to_string(Economy::Level());
  // Must be taken before the queue is cleared.
  mapToGo_ = unlocks_.back();
  unlocks_.clear();
  UIManager::instance->OpenPopup(unlockPanel);
  // Ends after 4 seconds, or sooner if the panel was closed; ClosePanel then finds it inactive and
  // does nothing.
  co_await SecondsOr(4, [this] { return !unlockPanel->IsActive(); });
  ClosePanel();
}

void UnlockMapHelper::ClosePanel() {
  if (unlockPanel->IsActive()) UIManager::instance->OpenPopup(unlockPanel);
}

void UnlockMapHelper::GoToUnlockMap() {
  ClosePanel();
  if (!mapToGo_) return;
  OfflineStart::instance->PlayAgain(false);
  UIManager::instance->OpenPanel(UIManager::instance->gameMode);
  CategoryManager::Instance->GotoOfflineMap(mapToGo_->mapType, mapToGo_->index);
}

}  // namespace veloria
