/*
 * Copies the seating out of the room once, so that later lookups by id don't touch the room's
 * records.
 */
#include "games/online/room/OnlineSeats.h"

#include "base/Error.h"

namespace veloria {

OnlineSeats::OnlineSeats(const RoomView& room)
    : roomId(room.now.roomId), me(room.now.localPlayerId), isVisitor(room.IsVisitor()) {
  const auto& ordered = room.meta.orderedRoomOnlinePlayers;
  const auto mine = std::ranges::find(ordered, me, &models::RoomOnlinePlayer::playerId);
  if (mine != ordered.end()) place = static_cast<int>(mine - ordered.begin());
  // The teams alternate along the room's list: at place 3, Teams(5, 7) gives {7, 5}. Whoever isn't
  // in the list keeps place 0.
  isSwapped = place % 2 == 1;
  for (const RoomView::TableSeat& seat : room.TableSeats()) {
    ids.push_back(seat.player->playerId);
    players.push_back(*seat.player);
  }
}

int OnlineSeats::SeatOf(const std::string& playerId) const {
  const auto found = std::ranges::find(ids, playerId);
  if (found == ids.end()) throw Error("Nobody at the table is " + playerId);
  return static_cast<int>(found - ids.begin());
}

}  // namespace veloria
