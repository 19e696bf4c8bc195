#pragma once

#include "engine/draw/Picture.h"
#include "models/room/Players.h"
#include "ui/lists/PooledList.h"

namespace veloria {

// The avatar of one spectator in the row that shows all spectators of a table.
class VisitorCell : public Component {
 public:
  void SetData(const models::RoomOnlinePlayer& person);
};

// The row with the avatars of all spectators of a table.
class VisitorsController
    : public PooledList<models::RoomOnlinePlayer, VisitorCell, &models::RoomOnlinePlayer::playerId> {
 public:
  // Shows a heart or a smiley at the avatar of the spectator who has sent it, if that avatar is in view.
  void ShowReaction(const std::string& playerId, const Picture& reaction);
};

}  // namespace veloria
