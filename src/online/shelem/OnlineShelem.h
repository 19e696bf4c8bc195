#pragma once

#include "online/room/FollowedGame.h"
#include "rules/shelem/Game.h"

namespace veloria {

using ShelemScreen = TableScreen<rules::shelem::Game, rules::shelem::Events>;

// Shelem with people. The server plays the game; this plays it again, move by move as the room's records tell of them,
// so that the table gets the very events that it gets at home. What the records say must be possible in the game; else
// the hand is taken up anew from them.
class OnlineShelem : public FollowedGame<rules::shelem::Game, rules::shelem::Events> {
 public:
  using FollowedGame::FollowedGame;

  void Begin(const RoomMoment& now, bool isRejoin) override;
  void Follow(const RoomMoment& now) override;
  TableResult End(const RoomMoment& now) override;

  // The hands before the one that is being played.
  const std::vector<rules::shelem::HandEnded>& Hands() const { return hands_; }

 private:
  bool IsOn() const override { return !deck_.empty() && room_.CanPlay(); }
  bool Send(const rules::shelem::Move& move) override;
  bool IsNewDeal(const rules::Cards& deck, const models::RoomRoundData& round) const;
  void DealHand(const rules::Cards& deck, const models::RoomRoundData& round);
  void FollowHand(const models::RoomRoundData& round);

  std::vector<rules::shelem::HandEnded> hands_;
  rules::Cards deck_;                                // of the hand that is being played; empty before the first
  int round_ = 0;                                    // its place in the game
  std::size_t bids_ = 0, removed_ = 0, played_ = 0;  // what the game knows of it
};

}  // namespace veloria
