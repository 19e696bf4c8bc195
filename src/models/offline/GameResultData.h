#pragma once

#include "models/offline/OfflineRoom.h"
#include "models/room/Players.h"

namespace veloria::models {

VELORIA_ENUM(GameOutcome, std::uint8_t, Lost, Won, Draw)

// How a game ended, at home or online, and what it paid; stored until the player has seen it.
struct GameResultData {
  OfflineRoomMetaData room;
  GameOutcome outcome = GameOutcome::Lost;
  List<std::int32_t> points;  // of the two teams; empty in games without
  std::int32_t winner = -1;   // the seat that has won alone
  std::int32_t coins = 0;     // tickets for the winner of an online game
  std::int32_t cups = 0;
  std::int32_t exp = 0;
  std::int32_t piggyTickets = 0;  // what the money jar got
  std::int32_t tournamentPoints = 0;
  std::int32_t fee = 0;            // what was paid for an online game
  List<RoomOnlinePlayer> players;  // of an online game, by seat; empty at home

  static const Members members;
};

}  // namespace veloria::models
