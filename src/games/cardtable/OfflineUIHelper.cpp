/*
 * Offers to go on with a saved offline game and, if the player agrees, sets the table up again and
 * resumes it. CheckRejoin decides whether to ask, RejoinToOldRoom takes the answer, and LongRejoin
 * reads the records afresh. Refusing deletes the saved game.
 */
#include "games/cardtable/OfflineUIHelper.h"

#include "app/GameManager.h"
#include "games/cardtable/OfflineGames.h"
#include "games/cardtable/OfflineRoomManager.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(OfflineUIHelper)

void OfflineUIHelper::Describe(Type& type) {
  type.Field("rejoinPanel", &OfflineUIHelper::rejoinPanel);
  type.Operation("CheckRejoin", &OfflineUIHelper::CheckRejoin);
  type.Operation("RejoinToOldRoom", &OfflineUIHelper::RejoinToOldRoom);
}

void OfflineUIHelper::CheckRejoin() {
  UIManager& ui = *UIManager::instance;
  ui.OpenPanel(ui.gameMode);
  // Syncing, the mode flag and both readable records are all required. If one fails, whatever was
  // saved is deleted.
  const bool canRejoin = OfflineGameHelper::IsSyncingEnabled() &&
                         OfflineGameHelper::RejoinGameMode() == OfflineGameHelper::canRejoin &&
                         OfflineRoomManager::GetRoomMetaData() && OfflineRoomManager::GetRoomRoundData();
  if (canRejoin) {
    ui.OpenPopup(rejoinPanel);
  } else {
    OfflineRoomManager::ResetRejoinProperties();
  }
}

void OfflineUIHelper::RejoinToOldRoom(bool rejoin) {
  UIManager::instance->OpenPopup(rejoinPanel);
  if (rejoin) {
    LongRejoin();
  } else {
    OfflineRoomManager::ResetRejoinProperties();
  }
}

void OfflineUIHelper::LongRejoin() {
  const auto meta = OfflineRoomManager::GetRoomMetaData();
  const auto round = OfflineRoomManager::GetRoomRoundData();
  const OfflineGame* game = meta ? OfflineGames::Find(meta->roomType) : nullptr;
  if (!game || !round) return;

  GameManager& manager = *GameManager::instance;
  UIManager& ui = *UIManager::instance;
  const auto& maps = ui.offlineGameModeInfo;
  // The room name holds the map's id, written when the game was started.
  const auto map =
      std::ranges::find_if(maps, [&](const OfflineMapRecord& entry) { return entry->id == meta->roomName; });
  if (map == maps.end()) {
    OfflineRoomManager::ResetRejoinProperties();
    return ui.ComingSoon();
  }
  // The map and the luck must be in place before the game resumes. No fee is taken, as it was paid
  // at the start.
  manager.UseMap(*map);
  manager.isLucky = manager.luckyMan = manager.isLuckyMan = OfflineGameHelper::RejoinLucky();
  ui.OfflinePlayersSetup(meta->playerIndexes);
  game->resume(*meta, *round);
}

}  // namespace veloria
