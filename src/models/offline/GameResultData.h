#pragma once

#include "models/offline/OfflineRoom.h"
#include "models/room/Players.h"

namespace veloria::models {

VELORIA_ENUM(GameOutcome, std::uint8_t, Lost, Won, Draw)

// How an offline or online game has ended, and what the player has won. The result is stored until the player has seen
// it.
struct GameResultData {
  OfflineRoomMetaData room;
  GameOutcome outcome = GameOutcome::Lost;
  List<std::int32_t> points;  // the points of both teams; empty for games without teams
  std::int32_t winner = -1;   // the seat number of the player who has won, for games without teams
  // How far each seat has come in a game without teams: the pieces that are home in Ludo, or the cards that are left.
  List<std::int32_t> counts;
  // The player's prize in coins; after an online game, usually in tickets.
  std::int32_t coins = 0;
  std::int32_t cups = 0;
  std::int32_t exp = 0;
  std::int32_t piggyTickets = 0;  // the tickets that the game has added to the player's piggy bank
  std::int32_t tournamentPoints = 0;
  std::int32_t fee = 0;            // the fee that the player has paid for an online game
  List<RoomOnlinePlayer> players;  // the players of an online game, by seat; empty for an offline game

  static const Members members;
};

}  // namespace veloria::models
