#pragma once

#include "games/maps/OnlineGameModeInfo.h"
#include "games/online/room/RoomView.h"

namespace veloria {

// The rules for a spectator's guess about who wins the game: whether they may guess now, what a guess costs, and how
// much a right one brings. The server uses the same rules.
class Predictions {
 public:
  explicit Predictions(const RoomView& room) : room_(room) {}

  // The guess that the local player has made about the winner; null without one.
  const models::RoomPlayerPrediction* Own() const;

  enum class Answer { Open, NotAvailable, NotNow };
  // Whether the player may now guess the winner, or look at their earlier guess. Throws Error when a room record is
  // missing.
  Answer Ask() const;

  // Whether spectators of this game guess the winning player, and not the winning team.
  bool IsOnPlayers() const;
  // What a spectator pays to guess the winner, in tickets: the table's entry fee divided by `factor`, or 0 if `factor`
  // is less than 1.
  int Fee(int factor) const;
  // How many tickets a right guess about the winner brings. The further the guessed team is behind, the more it brings,
  // but never less than the `fee` for the guess.
  int Reward(models::TeamType team, const OnlineGameModeInfo& map, int fee) const;

 private:
  models::MapType Game() const;
  // Whether a game has gone on for so long that spectators can't guess the winner any more.
  bool IsDecided(const models::RoomRoundData& round) const;  // at Hokm
  static bool AreStonesFar(const models::RoomRoundData& round);
  bool IsShelemFar() const;
  bool IsAnyPieceFar() const;

  const RoomView& room_;
};

}  // namespace veloria
