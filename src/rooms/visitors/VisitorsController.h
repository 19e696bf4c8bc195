#pragma once

#include "engine/draw/Picture.h"
#include "lists/PooledList.h"
#include "models/room/Players.h"

namespace veloria {

// A spectator, shown as a face in a row.
class VisitorCell : public Component {
 public:
  void SetData(const models::RoomOnlinePlayer& person);
  static void Describe(Type&) {}
};

// The row of faces that shows all spectators of a table.
class VisitorsController
    : public PooledList<models::RoomOnlinePlayer, VisitorCell, &models::RoomOnlinePlayer::playerId> {
 public:
  // Shows a reaction at the face of the spectator who sends it, if that face is in view.
  void ShowReaction(const std::string& playerId, const Picture& reaction);
};

}  // namespace veloria
