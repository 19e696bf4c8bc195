#include "lobby/UnlockMapHelper.h"

#include "app/GameManager.h"
#include "app/analytics/GameAnalyticsUtil.h"
#include "engine/draw/Text.h"
#include "lobby/CategoryManager.h"
#include "ui/UIManager.h"
#include "ui/widgets/UnlockItem.h"

namespace veloria {

VELORIA_COMPONENT(UnlockMapHelper)

void UnlockMapHelper::Describe(Type& type) {
  type.Field("unlockPanel", &UnlockMapHelper::unlockPanel);
  type.Field("unlockContent", &UnlockMapHelper::unlockContent);
  type.Field("unlockItem", &UnlockMapHelper::unlockItem);
  type.Field("unlockLevelText", &UnlockMapHelper::unlockLevelText);
  type.Operation("ClosePanel", &UnlockMapHelper::ClosePanel);
  type.Operation("GoToUnlockMap", &UnlockMapHelper::GoToUnlockMap);
}

void UnlockMapHelper::CheckLevel() {
  const int level = GameManager::instance->Level();
  if (level >= 2 && level <= 20) EventUtil::SendEvent("Unlock_Panel_Level_" + std::to_string(level));
}

Routine UnlockMapHelper::IECheckLevel() {
  if (unlocks_.empty()) co_return;
  unlockContent->DestroyChildren();
  for (const OfflineMapRecord& map : unlocks_) {
    Object& item = Object::Copy(unlockItem->GetObject(), unlockContent.Get());
    item.Get<UnlockItem>().Init(map->nameEn, map->nameFa, map->image);
    item.SetActive(true);
  }
  unlockLevelText->text = std::to_string(GameManager::instance->Level());
  mapToGo_ = unlocks_.back();
  unlocks_.clear();
  UIManager::instance->OpenPopup(unlockPanel);
  co_await SecondsOr(4, [this] { return !unlockPanel->IsActive(); });
  ClosePanel();
}

void UnlockMapHelper::ClosePanel() {
  if (unlockPanel->IsActive()) UIManager::instance->OpenPopup(unlockPanel);
}

void UnlockMapHelper::GoToUnlockMap() {
  ClosePanel();
  if (!mapToGo_) return;
  GameManager::instance->PlayAgain(false);
  UIManager::instance->OpenPanel(UIManager::instance->gameMode);
  CategoryManager::Instance->GotoOfflineMap(mapToGo_->mapType, mapToGo_->index);
}

}  // namespace veloria
