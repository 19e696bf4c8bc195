/*
 * Decides what becomes of an interrupted offline game, using only what OfflineRoomManager and
 * OfflineGameHelper have saved. CanRejoin is the shared test: the menu's sign only displays its
 * result, while OfferRejoin acts on it and either opens the question or wipes the saved data. The
 * answer goes to RejoinToOldRoom, which hands the game to OfflineStart or gives it up.
 */
#include "games/table/OfflineUIHelper.h"

#include "engine/Describe.h"
#include "games/maps/MapInfo.h"
#include "games/table/OfflineGames.h"
#include "games/table/OfflineRoomManager.h"
#include "games/table/OfflineStart.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(OfflineUIHelper)
VELORIA_COMPONENT(RejoinPanel)
VELORIA_COMPONENT(RejoinSign)

void OfflineUIHelper::Describe(Type& type) {
  VELORIA_FIELDS(OfflineUIHelper, rejoinPanel);
  VELORIA_OPERATIONS(OfflineUIHelper, CheckRejoin, RejoinToOldRoom);
}

void OfflineUIHelper::CheckRejoin() {
  UIManager& ui = *UIManager::instance;
  ui.OpenPanel(ui.gameMode);
  OfferRejoin();
}

bool OfflineUIHelper::CanRejoin() {
  // The saved mode alone isn't enough: settings and state are stored separately, so either can be
  // missing.
  return OfflineGameHelper::RejoinGameMode() == OfflineGameHelper::canRejoin && OfflineRoomManager::GetRoomMetaData() &&
         OfflineRoomManager::GetRoomRoundData();
}

bool OfflineUIHelper::OfferRejoin() {
  const bool canRejoin = CanRejoin();
  if (canRejoin) {
    // The question may still be open from an earlier call, and isn't opened twice.
    if (!rejoinPanel->IsActive()) UIManager::instance->OpenPopup(rejoinPanel);
    const auto meta = OfflineRoomManager::GetRoomMetaData();
    MapInfo map;
    map.id = meta->roomName;
    map.mapType = meta->roomType;
    map.playersCount = meta->playersCount;
    OfflineGames::Prepare(map);
  } else {
    OfflineRoomManager::ResetRejoinProperties();
  }
  // OfflineStart::StartNewGame stops on true, before it takes a fee or saves a new game over the
  // old one.
  return canRejoin;
}

void OfflineUIHelper::RejoinToOldRoom(bool rejoin) {
  UIManager::instance->ClosePopup(rejoinPanel);
  const auto meta = OfflineRoomManager::GetRoomMetaData();
  const auto round = OfflineRoomManager::GetRoomRoundData();
  // If data are missing or Resume refuses the game, control falls through to the end, where the
  // saved game is deleted and the player is told.
  if (rejoin && meta && round && OfflineStart::instance->Resume(*meta, *round)) return;
  // Giving up a game with a fee of 500 needs a second confirmation; with a fee of 0, it is deleted
  // at once.
  if (!rejoin && meta && meta->roomFee > 0) {
    const Words question{.fa = "ورودی این بازی برنمی‌گردد.\n" + areYouSure.fa,
                         .en = "The entry fee of this game is gone then.\n" + areYouSure.en};
    return PopupManager::instance->CreatePopup(question, PopupManager::type::Danger, [this](bool isSure) {
      PopupManager::instance->ClosePopup();
      if (isSure) return OfflineRoomManager::ResetRejoinProperties();
      // The player doesn't want to give up the interrupted game after all, so they are asked again whether to continue
      // it. They aren't asked if they have left the list of offline games meanwhile, for example to follow a friend to
      // another table.
      if (UIManager::instance->gameMode->IsShown()) OfferRejoin();
    });
  }
  OfflineRoomManager::ResetRejoinProperties();
  if (rejoin) UIManager::instance->ComingSoon();
}

void RejoinSign::Describe(Type& type) { VELORIA_FIELDS(RejoinSign, usual, waiting); }

void RejoinSign::OnEnable() {
  const bool isWaiting = OfflineUIHelper::CanRejoin();
  usual->SetActive(!isWaiting);
  waiting->SetActive(isWaiting);
}

void RejoinPanel::Describe(Type& type) { VELORIA_FIELDS(RejoinPanel, feeIsLost); }

void RejoinPanel::OnEnable() {
  const auto meta = OfflineRoomManager::GetRoomMetaData();
  // Uses the same condition as the second question in RejoinToOldRoom, so change both together.
  feeIsLost->SetActive(meta && meta->roomFee > 0);
}

void RejoinPanel::OnBack() {
  UIManager::instance->ClosePopup(GetObject());
  UIManager::instance->GoToMainMenu();
}

}  // namespace veloria
