#include "chat/DozuRizUtil.h"
#include "launch/StartSteps.h"
#include "maps/MapCatalogue.h"
#include "rooms/OnlineUIHelper.h"

// Leads from an invitation in the chat to its table.

namespace veloria {

namespace {

void JoinRoom(const models::DozuRizRoomPayload& room) {
  const OnlineMapRecord map = MapCatalogue::FindOnlineMap(room.gameMode);
  if (!map) return;
  const auto category = std::ranges::find(MapCatalogue::onlineCategories, map->mapType, &CategoryModel::categoryType);
  if (category == MapCatalogue::onlineCategories.end()) return;
  const OnlineGameManager::Invitation invitation{.roomId = room.roomId,
                                                 .password = room.password,
                                                 .winCondition = room.winCondition,
                                                 .fee = room.roomFee,
                                                 .playersCount = room.playersCount,
                                                 .isOnlyThere = true};
  OnlineUIHelper::instance->ConnectToCategory(category->serverId, [map, invitation] {
    OnlineUIHelper::instance->GetOnline().games.AcceptInvitation(*map, invitation);
  });
}

const bool isPlugged = StartSteps::Plug("ChatManager.Init", [] { DozuRizUtil::joinRoom = JoinRoom; });

}  // namespace

}  // namespace veloria
