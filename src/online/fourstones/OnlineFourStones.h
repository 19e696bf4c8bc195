#pragma once

#include "online/room/FollowedGame.h"
#include "rules/fourstones/Game.h"

namespace veloria {

// What the table of Four Stones is told. Events that begin with a set and lay the table mean the whole table as it is
// now: that of a new round, or of one that has been going on.
using FourStonesScreen = TableScreen<rules::fourstones::Game, rules::fourstones::Events>;

// Online Four Stones. Nobody but the server knows the stock, so the game isn't played again here: it is taken from the
// records as it stands, and what has changed is told by the events that the rules give in an offline game.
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
  // Whether the server's records are at most one card and one turn ahead of the game that the table shows.
  bool IsNextStep(const Records& round) const;
  // Counts the player's turns as they begin. False when the player has let too many pass.
  bool CountTurn(const rules::fourstones::Table& now) const;
  void TellSet(rules::fourstones::Events& events) const;
  void ShowWhole(const rules::fourstones::Game& now);
  void ShowStep(const rules::fourstones::Game& now, const Records& round);
  void ShowResult(const Records& round);

  bool isDealt_ = false;
  std::size_t played_ = 0;      // how many cards of the round the game knows
  bool isResultShown_ = false;  // whether the result of the present round was shown
};

}  // namespace veloria
