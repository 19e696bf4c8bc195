#pragma once

#include <array>
#include <string>
#include <vector>

#include "online/room/RoomView.h"
#include "online/room/TableQueue.h"

namespace veloria {

// Who sits where at an online table. Seats count from the local player on, so he has seat 0; a spectator looks
// with the eyes of the first one.
struct OnlineSeats {
  OnlineSeats() = default;
  explicit OnlineSeats(const RoomView& room);

  std::string roomId;
  std::string me;
  std::vector<std::string> ids;  // by seat
  std::vector<models::RoomOnlinePlayer> players;
  bool isVisitor = false;
  int place = 0;           // of seat 0 in the room's order
  bool isSwapped = false;  // the player's team is the room's second

  // Throws Error for a player without a seat.
  int SeatOf(const std::string& playerId) const;
  // What belongs to the room's two teams, the player's own first.
  template <typename Value>
  std::array<Value, 2> Teams(Value teamA, Value teamB) const {
    return isSwapped ? std::array{teamB, teamA} : std::array{teamA, teamB};
  }
  // Notes the server's moves for the player. False when that was once too often: he has to go.
  bool CountMove(TableQueue& queue, const models::Text& playedAs, const models::Text& playedBy) const {
    return playedAs != me || isVisitor || playedBy != roomId || queue.CountIdleMove();
  }
};

}  // namespace veloria
