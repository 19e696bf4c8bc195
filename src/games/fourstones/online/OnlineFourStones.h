#pragma once

#include "games/fourstones/rules/Game.h"
#include "games/online/room/Decks.h"
#include "games/online/room/FollowedGame.h"

namespace veloria {

// The screen that shows an online table of the game Four Stones. It gets a list of events, such as played cards. If the
// list begins with a new deal and open cards on the table, it describes the whole table, and the screen shows
// everything anew.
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
  rules::fourstones::Game Read(const Records& round, const SeenCards& seen) const;
  // Whether the game on the server is at most one card and one turn ahead of what the table shows. If so, this step can
  // be shown as a normal move.
  bool IsNextStep(const Records& round) const;
  // Counts each turn of the local player when it begins. Returns false if they have let so many turns pass that they
  // must leave the game.
  bool CountTurn(const rules::fourstones::Table& now) const;
  void TellSet(rules::fourstones::Events& events) const;
  void ShowWhole(const rules::fourstones::Game& now);
  void ShowStep(const rules::fourstones::Game& now, const Records& round);
  void ShowResult(const Records& round);

  bool isDealt_ = false;
  std::size_t played_ = 0;      // how many of the cards that were played in this round were already shown on the table
  bool isResultShown_ = false;  // whether the player has already seen the result of this round
};

}  // namespace veloria
