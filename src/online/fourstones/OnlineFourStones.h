#pragma once

#include "online/room/FollowedGame.h"
#include "rules/fourstones/Game.h"

namespace veloria {

// The screen of an online Four Stones table, which gets the game's events. If the events begin with a new set of cards
// and lay the open cards, they describe the whole table as it is now, at the start of a round or in a running game.
using FourStonesScreen = TableScreen<rules::fourstones::Game, rules::fourstones::Events>;

// Online Four Stones. Only the server knows the undealt cards, so the client can't compute the game itself. It copies
// the state from the server's records, and tells the screen what has changed by the same events as an offline game.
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
  // Counts each turn of the local player when it begins. Returns false when the player has let too many turns pass.
  bool CountTurn(const rules::fourstones::Table& now) const;
  void TellSet(rules::fourstones::Events& events) const;
  void ShowWhole(const rules::fourstones::Game& now);
  void ShowStep(const rules::fourstones::Game& now, const Records& round);
  void ShowResult(const Records& round);

  bool isDealt_ = false;
  std::size_t played_ = 0;      // how many played cards of this round the local copy has
  bool isResultShown_ = false;  // whether the result of the present round was shown
};

}  // namespace veloria
