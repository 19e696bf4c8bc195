#pragma once

#include "games/online/room/FollowedGame.h"
#include "games/shelem/rules/Game.h"

namespace veloria {

using ShelemScreen = TableScreen<rules::shelem::Game, rules::shelem::Events>;

// Online Shelem. The server runs the game. This class repeats each move from the room's records in a local copy of the
// game, so that the table gets the same events as in an offline game. If a recorded move is impossible in the copy, the
// hand is set up anew from the records.
class OnlineShelem : public FollowedGame<rules::shelem::Game, rules::shelem::Events> {
 public:
  using FollowedGame::FollowedGame;

  void Begin(const RoomMoment& now, bool isRejoin) override;
  void Follow(const RoomMoment& now) override;
  TableResult End(const RoomMoment& now) override;

  // The results of the hands before the one that is being played.
  const std::vector<rules::shelem::HandEnded>& Hands() const { return hands_; }

 private:
  bool IsOn() const override { return !deck_.empty() && room_.CanPlay(); }
  bool Send(const rules::shelem::Move& move) override;
  bool IsNewDeal(const rules::Cards& deck, const models::RoomRoundData& round) const;
  void DealHand(const rules::Cards& deck, const models::RoomRoundData& round);
  void FollowHand(const models::RoomRoundData& round);

  std::vector<rules::shelem::HandEnded> hands_;
  // The shuffled deck of the present hand; empty before the first hand.
  rules::Cards deck_;
  int round_ = 0;  // the number of the present hand in the game
  // How many bids, put-away cards and played cards of the present hand were already repeated in the local copy of the
  // game.
  std::size_t bids_ = 0, removed_ = 0, played_ = 0;
};

}  // namespace veloria
