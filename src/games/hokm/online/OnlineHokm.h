#pragma once

#include "games/hokm/rules/Game.h"
#include "games/online/room/FollowedGame.h"

namespace veloria {

using HokmScreen = TableScreen<rules::hokm::Game, rules::hokm::Events>;

// Online Hokm: for four players, for three and a computer player, or as a duel of two. The server runs the game. This
// class repeats each move from the room's records in a local copy of the game, so that the table gets the same events
// as in an offline game. If a recorded move is impossible in the copy, the hand is set up anew from the records.
class OnlineHokm : public FollowedGame<rules::hokm::Game, rules::hokm::Events> {
 public:
  using FollowedGame::FollowedGame;

  void Begin(const RoomMoment& now, bool isRejoin) override;
  void Follow(const RoomMoment& now) override;
  TableResult End(const RoomMoment& now) override;

 private:
  bool IsOn() const override { return round_ != 0 && room_.CanPlay(); }
  bool Send(const rules::hokm::Move& move) override;
  void DealHand(const RoomMoment& now, const models::RoomRoundData& round);
  void FollowHand(const models::RoomRoundData& round);
  std::vector<rules::Play> DrawHakem(const models::RoomMetaData& meta) const;
  std::array<int, 2> Points(const models::RoomRoundData& round) const;

  // The number of the present hand, which lasts from one deal to the next; 0 before the first deal.
  int round_ = 0;
  // How many discarded, chosen and played cards of this hand have already been shown.
  std::size_t removed_ = 0, chosen_ = 0, played_ = 0;
};

}  // namespace veloria
