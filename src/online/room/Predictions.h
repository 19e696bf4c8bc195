#pragma once

#include "maps/OnlineGameModeInfo.h"
#include "online/room/RoomView.h"

namespace veloria {

// A spectator's guess about who wins the table: whether they may make one now, what it costs, and what it brings when
// it is right. The server judges by the same rules.
class Predictions {
 public:
  explicit Predictions(const RoomView& room) : room_(room) {}

  // The local player's own guess; null without one.
  const models::RoomPlayerPrediction* Own() const;

  enum class Answer { Open, NotAvailable, NotNow };
  // Whether the player may guess now, or look at the guess that they have made. Throws Error when a record is missing.
  Answer Ask() const;

  // Whether a guess names a player here, and not a team.
  bool IsOnPlayers() const;
  // The price of a guess in tickets: this part of the table's entry fee.
  int Fee(int factor) const;
  // What a right guess brings, in tickets. The further the team is behind, the more it brings, but never less than the
  // `fee` for the guess.
  int Reward(models::TeamType team, const OnlineGameModeInfo& map, int fee) const;

 private:
  models::MapType Game() const;
  bool IsDecided(const models::RoomRoundData& round) const;
  bool IsAnyPieceHome() const;

  const RoomView& room_;
};

}  // namespace veloria
