/*
 * Builds the list of offline maps and passes the start button's tap on to a card.
 * SetOfflineGameMode creates and fills one card per enabled map, and only then updates what
 * depends on the finished cards. StartPresentMap takes the same path as a tap on the middle card,
 * so the checks stay in OfflineGameMode.
 */
#include "lobby/OfflineMaps.h"

#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "lobby/CategoryManager.h"
#include "lobby/OfflineGameMode.h"
#include "lobby/SnapScrollHelper.h"
#include "progression/ExpManager.h"
#include "ui/language/LanguageManager.h"

namespace veloria {

void OfflineMaps::Describe(Type& type) {
  type.OptionalField("offlineGameParent", &OfflineMaps::offlineGameParent);
  type.OptionalField("notEnoughMoney", &OfflineMaps::notEnoughMoney);
  type.OptionalField("notEnoughTickets", &OfflineMaps::notEnoughTickets);
  type.OptionalField("enterMapPopUp", &OfflineMaps::enterMapPopUp);
  type.OptionalField("snapScrollHelpers", &OfflineMaps::snapScrollHelpers);
  type.OptionalField("mapsCoin", &OfflineMaps::mapsCoin);
  type.Operation("StartPresentMap", &OfflineMaps::StartPresentMap);
}

void OfflineMaps::SetOfflineGameMode() {
  currentOfflineGameModeInfo.clear();
  ExpManager::BackendMapActive();
  for (const OfflineMapRecord& map : offlineGameModeInfo) {
    if (!map->isEnable) continue;
    OfflineGameMode& card = Instantiate("main/map-card", &*offlineGameParent).Get<OfflineGameMode>();
    card.OfflineInit(map);
    offlineGameMode.emplace_back(card);
    currentOfflineGameModeInfo.push_back(map);
    // Each such card goes in front of those made before it, so several end up reversed: A, B, C
    // with B and C marked are shown as C, B, A.
    if (map->firstInList) card.GetObject().MoveFirst();
  }
  // Must follow the loop, because the cards register the fee texts of free maps while they are
  // filled.
  LanguageManager::instance->ChangeMapsFeeLanguage();
  if (CategoryManager::Instance) CategoryManager::Instance->CheckOfflineCategoryItems();
  ExpManager::instance->XpManagerInit();
}

void OfflineMaps::StartPresentMap() {
  const SnapScrollHelper& list = *snapScrollHelpers.at(0);
  // With no cards there is no middle one, and the tap does nothing.
  if (!list.children.empty())
    list.children.at(static_cast<std::size_t>(list.ActiveIndex()))->Get<OfflineGameMode>().CheckUserEnter();
}

}  // namespace veloria
