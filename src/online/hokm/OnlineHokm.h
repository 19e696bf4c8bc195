#pragma once

#include "online/room/FollowedGame.h"
#include "rules/hokm/Game.h"

namespace veloria {

using HokmScreen = TableScreen<rules::hokm::Game, rules::hokm::Events>;

// Online Hokm: four seats, three with a computer player, or the duel of two. The server plays the game, and this class
// plays it again, move by move as the room's records tell of them, so that the table gets the same events as in an
// offline game. Whatever the records say must be possible in the game; else the hand is taken up anew from them.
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

  // The number of the hand that is being played; 0 before the first.
  int round_ = 0;
  std::size_t removed_ = 0, chosen_ = 0, played_ = 0;  // how many cards of the hand the game knows
};

}  // namespace veloria
