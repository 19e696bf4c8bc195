#include "games/table/OfflineUIHelper.h"

#include "engine/Describe.h"
#include "games/table/OfflineRoomManager.h"
#include "games/table/OfflineStart.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(OfflineUIHelper)
VELORIA_COMPONENT(RejoinPanel)

void OfflineUIHelper::Describe(Type& type) {
  type.Field("rejoinPanel", &OfflineUIHelper::rejoinPanel);
  type.Operation("CheckRejoin", &OfflineUIHelper::CheckRejoin);
  type.Operation("RejoinToOldRoom", &OfflineUIHelper::RejoinToOldRoom);
}

void OfflineUIHelper::CheckRejoin() {
  UIManager& ui = *UIManager::instance;
  ui.OpenPanel(ui.gameMode);
  AsksToRejoin();
}

bool OfflineUIHelper::AsksToRejoin() {
  const bool canRejoin = OfflineGameHelper::RejoinGameMode() == OfflineGameHelper::canRejoin &&
                         OfflineRoomManager::GetRoomMetaData() && OfflineRoomManager::GetRoomRoundData();
  if (canRejoin) {
    if (!rejoinPanel->IsActive()) UIManager::instance->OpenPopup(rejoinPanel);
  } else {
    OfflineRoomManager::ResetRejoinProperties();
  }
  return canRejoin;
}

void OfflineUIHelper::RejoinToOldRoom(bool rejoin) {
  UIManager::instance->ClosePopup(rejoinPanel);
  const auto meta = OfflineRoomManager::GetRoomMetaData();
  const auto round = OfflineRoomManager::GetRoomRoundData();
  if (rejoin && meta && round && OfflineStart::instance->Resume(*meta, *round)) return;
  OfflineRoomManager::ResetRejoinProperties();
  if (rejoin) UIManager::instance->ComingSoon();
}

void RejoinPanel::Describe(Type& type) { VELORIA_FIELDS(RejoinPanel, feeIsLost); }

void RejoinPanel::OnEnable() {
  const auto meta = OfflineRoomManager::GetRoomMetaData();
  feeIsLost->SetActive(meta && meta->roomFee > 0);
}

void RejoinPanel::OnBack() {
  UIManager::instance->ClosePopup(GetObject());
  UIManager::instance->GoToMainMenu();
}

}  // namespace veloria
