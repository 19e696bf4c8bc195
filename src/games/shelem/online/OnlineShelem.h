#pragma once

#include "games/online/room/RepeatedGame.h"
#include "games/shelem/rules/Game.h"

namespace veloria {

using ShelemScreen = TableScreen<rules::shelem::Game, rules::shelem::Events>;

class OnlineShelem : public RepeatedGame<rules::shelem::Game, rules::shelem::Events> {
 public:
  using RepeatedGame::RepeatedGame;

  void Begin(const RoomMoment& now, bool isRejoin) override;
  void Follow(const RoomMoment& now) override;
  TableResult End(const RoomMoment& now) override;

  // The results of the hands before the one that is being played.
  const std::vector<rules::shelem::HandEnded>& Hands() const { return hands_; }

 private:
  bool IsOn() const override { return !deck_.empty() && room_.CanPlay(); }
  bool Send(const rules::shelem::Move& move) override;
  void Correct() override;
  bool IsNewDeal(const rules::Cards& deck, const models::RoomRoundData& round) const;
  void ReadResults(const models::RoomRoundData& round);
  void PlayHand(const models::RoomRoundData& round);

  std::vector<rules::shelem::HandEnded> hands_;
  // The shuffled deck of the present hand, as far as this player sees it; empty before the first hand.
  rules::Cards deck_;
  int round_ = 0;         // the number of the present hand in the game
  std::size_t bids_ = 0;  // how many bids the present hand has had
  int firstSeat_ = 0;     // the seat that was dealt the first cards
  int putAway_ = 0;       // what the cards that the hakem has put away count
};

}  // namespace veloria
