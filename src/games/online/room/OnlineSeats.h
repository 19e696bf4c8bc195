#pragma once

#include <array>
#include <string>
#include <vector>

#include "games/online/room/RoomView.h"
#include "games/online/room/TableQueue.h"

namespace veloria {

// Who sits where at an online table. Seats are counted from the local player on, who has seat 0; a spectator sees the
// table as its first player does.
struct OnlineSeats {
  OnlineSeats() = default;
  explicit OnlineSeats(const RoomView& room);

  std::string roomId;
  std::string me;
  std::vector<std::string> ids;  // the ids of the players at the online table, in the order of their seats
  std::vector<models::RoomOnlinePlayer> players;
  bool isVisitor = false;
  int place = 0;           // the position of the player on seat 0 in the room's list of players
  bool isSwapped = false;  // whether the local player's team is the second one in the room's records

  // Returns the number of this player's seat. Throws Error for a player without a seat.
  int SeatOf(const std::string& playerId) const;
  // Takes the values of the room's first and second team, such as their points, and returns the value of the local
  // player's team first.
  template <typename Value>
  std::array<Value, 2> Teams(Value teamA, Value teamB) const {
    return isSwapped ? std::array{teamB, teamA} : std::array{teamA, teamB};
  }
  // Counts a move that the server has made because the player was idle. Returns false after too many such moves; the
  // player is then removed from the game.
  bool CountMove(TableQueue& queue, const models::Text& playedAs, const models::Text& playedBy) const {
    return playedAs != me || isVisitor || playedBy != roomId || queue.CountIdleMove();
  }
};

}  // namespace veloria
