#pragma once

#include "engine/draw/Picture.h"
#include "lists/PooledList.h"
#include "models/room/Players.h"

namespace veloria {

// Somebody who watches, as one of a row of faces.
class VisitorCell : public Component {
 public:
  void SetData(const models::RoomOnlinePlayer& person);
  static void Describe(Type&) {}
};

// All who watch a table.
class VisitorsController
    : public PooledList<models::RoomOnlinePlayer, VisitorCell, &models::RoomOnlinePlayer::playerId> {
 public:
  // Shows a reaction at the face of the spectator who sends it, if that face is in view.
  void ShowReaction(const std::string& playerId, const Picture& reaction);
};

}  // namespace veloria
