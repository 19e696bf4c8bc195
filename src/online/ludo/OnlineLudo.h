#pragma once

#include "models/room/Ludo.h"
#include "online/room/FollowedGame.h"
#include "rules/ludo/Game.h"

namespace veloria {

// A table of Ludo online also shows the time of whoever is on turn, and what the idle may still miss. To show a game
// without any event means to set the board up as that game stands.
class LudoScreen : public TableScreen<rules::ludo::Game, rules::ludo::Events> {
 public:
  // This seat is to roll; also when it was on turn before. Its time begins anew.
  virtual void ChangeTurn(int seat, Turn turn) = 0;
  // The player's move was lost with the link: he may make it again, in the time that is left.
  virtual void OfferAgain(Turn turn) = 0;
  // By seat: how many turns it may still let run out.
  virtual void SetNotPlayCounterRemaining(const std::vector<int>& turns) = 0;
};

// Ludo with people, at tables of two, four and six. The server rolls and moves; this does the same in a game of its
// own, so that the table gets the very events that it gets at home. Whatever doesn't fit is taken from the records as
// it is.
//
// Here the local player has seat 0, and the board is turned so that his entry is place 0.
class OnlineLudo : public FollowedGame<rules::ludo::Game, rules::ludo::Events, LudoScreen> {
 public:
  using FollowedGame::FollowedGame;

  void Begin(const RoomMoment& now, bool isRejoin) override;
  void Follow(const RoomMoment& now) override;
  TableResult End(const RoomMoment& now) override;
  bool LocksHands() const override { return false; }

 private:
  using Board = models::ludo::RoomDynamicData;

  // Any Roll asks the server for one.
  bool Send(const rules::ludo::Move& move) override;
  bool IsOn() const override;
  // Sets the game up as the records have it.
  void TakeBoard(const Board& board);
  // Does what is new in them. False when that doesn't lead to where they are.
  bool FollowBoard(const Board& board);
  // False when the rules don't allow it.
  bool Try(int seat, const rules::ludo::Move& move);
  void ChangeTurn(int seat);
  void ShowIdleTurns(const Board& board);

  // The pieces of the records, as they stand on the turned board. Those of strangers are left out.
  decltype(rules::ludo::Table::places) PlacesOf(const Board& board);
  // A place of the server's board after it was turned by so many corners.
  int Turned(int place, int corners) const;

  int corner_ = 0;  // the local player's, on the server's board
  std::array<std::array<int, rules::ludo::maxNuts>, rules::ludo::maxSeats> ids_{};  // of the pieces
  std::optional<Board> known_;                                                      // the last records
};

}  // namespace veloria
