#pragma once

#include "online/room/FollowedGame.h"
#include "rules/fourstones/Game.h"

namespace veloria {

// Events that begin with a set and lay the table mean the whole table as it is now: a new round, or one that has been
// going on.
using FourStonesScreen = TableScreen<rules::fourstones::Game, rules::fourstones::Events>;

// Four Stones with people. Nobody but the server knows the stock, so the game isn't played again here: it is taken from
// the records as it stands, and what has changed is told as the events that the rules give at home.
class OnlineFourStones : public FollowedGame<rules::fourstones::Game, rules::fourstones::Events> {
 public:
  using FollowedGame::FollowedGame;

  void Begin(const RoomMoment& now, bool isRejoin) override;
  void Follow(const RoomMoment& now) override;
  TableResult End(const RoomMoment& now) override;

 private:
  using Records = models::RoomRoundData;

  bool IsOn() const override { return isDealt_ && room_.CanPlay(); }
  bool Send(const rules::fourstones::Move& move) override;
  rules::fourstones::Game Read(const Records& round) const;
  // Whether the records are at most one card and one turn further than the game.
  bool IsNextStep(const Records& round) const;
  // Notes each turn of his as it begins. False when he has let too many pass.
  bool CountTurn(const rules::fourstones::Table& now) const;
  void TellSet(rules::fourstones::Events& events) const;
  void ShowWhole(const rules::fourstones::Game& now);
  void ShowStep(const rules::fourstones::Game& now, const Records& round);
  void ShowResult(const Records& round);

  bool isDealt_ = false;
  std::size_t played_ = 0;      // cards of the round that the game knows
  bool isResultShown_ = false;  // that of the present round
};

}  // namespace veloria
