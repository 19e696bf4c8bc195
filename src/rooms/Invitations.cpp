#include "base/Numbers.h"
#include "chat/ChatManager.h"
#include "chat/DozuRizUtil.h"
#include "chat/pins/LiveGamePin.h"
#include "economy/Economy.h"
#include "launch/StartSteps.h"
#include "maps/MapCatalogue.h"
#include "online/core/PresentRoom.h"
#include "player/PresentGame.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/WaitPage.h"
#include "social/push/RevavIzodaroNotificationManager.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"

// Leads from an invitation, in the chat or from a friend, to its table.

namespace veloria {

namespace {

using Invitation = OnlineGameManager::Invitation;

// Whoever is below the map's level may still watch, where that was offered. False when he can't come in.
bool Join(std::string_view mapName, Invitation invitation, bool canWatch) {
  const OnlineMapRecord map = MapCatalogue::FindOnlineMap(mapName);
  if (!map) return false;
  invitation.onlyWatches |= Economy::Level() < map->lvlNeed;
  if (invitation.onlyWatches && !canWatch) {
    Tell(lowLevel);
    return false;
  }
  const auto category = std::ranges::find(MapCatalogue::onlineCategories, map->mapType, &CategoryModel::categoryType);
  if (category == MapCatalogue::onlineCategories.end()) return false;
  if (PresentRoom::id == invitation.roomId) return true;
  OnlineUIHelper& online = *OnlineUIHelper::instance;
  // He may wait at a table meanwhile, which he only leaves when he can go over.
  if (!online.GetOnline().games.MayAccept(*map, invitation)) return false;
  online.ConnectToTable([&online, map, invitation, serverId = category->serverId] {
    if (online.GoesOver())
      online.ConnectToCategory(
          serverId, [&online, map, invitation] { online.GetOnline().games.AcceptInvitation(*map, invitation); });
  });
  return true;
}

void JoinRoom(const models::DozuRizRoomPayload& room) {
  Join(room.gameMode,
       {.roomId = room.roomId,
        .password = room.password,
        .winCondition = room.winCondition,
        .fee = room.roomFee,
        .playersCount = room.playersCount},
       true);
}

// Whoever comes to a running table without a seat watches it.
bool WatchRoom(const std::string& roomId, const std::string& gameMode) {
  const OnlineMapRecord map = MapCatalogue::FindOnlineMap(gameMode);
  if (map) {
    Join(map->id, {.roomId = roomId, .winCondition = map->winCondition, .onlyWatches = true}, true);
  }
  return map != nullptr;
}

// Notifications carry texts only; anything that isn't a number counts as none.
int NumberIn(const std::string& text) { return std::max(IntegerOrNone(text), 0); }

bool PlayWithFriends(const NotifData& data) {
  const bool comes = Join(data.map,
                          {.roomId = data.room_id,
                           .password = data.pass,
                           .winCondition = NumberIn(data.win_condition),
                           .fee = NumberIn(data.room_fee),
                           .playersCount = NumberIn(data.players_count)},
                          false);
  // Whoever has left a result for it is on the way already.
  if (!comes && UIManager::instance->IsOnHisWay()) OnlineUIHelper::instance->Cover().Finish();
  return comes;
}

const bool isPlugged = StartSteps::Plug("ChatManager.Init", [] {
  DozuRizUtil::joinRoom = JoinRoom;
  LiveGamePin::watch = WatchRoom;
  RevavIzodaroNotificationManager::playWithFriends = PlayWithFriends;
  ChatManager::leaveRoom = [](bool becomesInactive) {
    OnlineUIHelper& online = *OnlineUIHelper::instance;
    if (online.IsWaitingForGame())
      online.GetOnline().engines.Present().KickPlayerOut({.becomesInactive = becomesInactive, .goesToMainMenu = true});
  };
  PresentGame::isAwaited = [] { return OnlineUIHelper::instance->IsWaitingForGame(); };
});

}  // namespace

}  // namespace veloria
