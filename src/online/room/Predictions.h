#pragma once

#include "maps/OnlineGameModeInfo.h"
#include "online/room/RoomView.h"

namespace veloria {

// A spectator's guess who wins the table: whether he may make one now, what it costs, and what it brings when it is
// right. The server judges by the same rules.
class Predictions {
 public:
  explicit Predictions(const RoomView& room) : room_(room) {}

  // The local player's own one; null without.
  const models::RoomPlayerPrediction* Own() const;

  enum class Answer { Open, NotAvailable, NotNow };
  // Whether he may guess, or look at the guess that he has made. Throws Error when a record is missing.
  Answer Ask() const;

  // Whether he names a player, not a team.
  bool IsOnPlayers() const;
  // In tickets: that part of the table's entry fee.
  int Fee(int factor) const;
  // In tickets. The further a team is behind, the more it brings, but never less than the `fee` for the guess.
  int Reward(models::TeamType team, const OnlineGameModeInfo& map, int fee) const;

 private:
  models::MapType Game() const;
  bool IsDecided(const models::RoomRoundData& round) const;
  bool IsAnyPieceHome() const;

  const RoomView& room_;
};

}  // namespace veloria
