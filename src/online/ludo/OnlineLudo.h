#pragma once

#include "models/room/Ludo.h"
#include "online/room/FollowedGame.h"
#include "rules/ludo/Game.h"

namespace veloria {

// The screen of an online table of Ludo. It also shows the time of the player on turn, and how many more turns idle
// players may miss. A game that is shown without any event means: set the board up as that game stands.
class LudoScreen : public TableScreen<rules::ludo::Game, rules::ludo::Events> {
 public:
  // Gives the turn to this seat, which has to roll; its time begins anew, even if it was on turn before.
  virtual void ChangeTurn(int seat, Turn turn) = 0;
  // Offers the player once more a move that was lost with the link, in the time that is left.
  virtual void OfferAgain(Turn turn) = 0;
  // Tells for each seat how many turns it may still let run out.
  virtual void SetNotPlayCounterRemaining(const std::vector<int>& turns) = 0;
};

// Online Ludo, at tables of two, four and six. The server rolls and moves; this class does the same in a game of its
// own, so that the table gets the same events as in an offline game. Whatever doesn't fit is taken from the records as
// it is.
//
// Here the local player has seat 0, and the board is turned so that their entry is place 0.
class OnlineLudo : public FollowedGame<rules::ludo::Game, rules::ludo::Events, LudoScreen> {
 public:
  using FollowedGame::FollowedGame;

  void Begin(const RoomMoment& now, bool isRejoin) override;
  void Follow(const RoomMoment& now) override;
  TableResult End(const RoomMoment& now) override;
  bool LocksHands() const override { return false; }

 private:
  using Board = models::ludo::RoomDynamicData;

  // Asks the server for a roll or a move; the number in a Roll means nothing here.
  bool Send(const rules::ludo::Move& move) override;
  bool IsOn() const override;
  // Sets the local copy of the game up as the server's records describe it.
  void TakeBoard(const Board& board);
  // Repeats in the game what is new in the server's records. False when that doesn't lead to the state that the records
  // describe.
  bool FollowBoard(const Board& board);
  // Makes a move in the local copy of the game. False when the rules don't allow it.
  bool Try(int seat, const rules::ludo::Move& move);
  void ChangeTurn(int seat);
  void ShowIdleTurns(const Board& board);

  // The places of the pieces on the turned board. Pieces of people who have no seat are left out.
  decltype(rules::ludo::Table::places) PlacesOf(const Board& board);
  // Converts a place of the server's board after the board was turned by so many corners.
  int Turned(int place, int corners) const;

  int corner_ = 0;  // the local player's corner on the server's board
  std::array<std::array<int, rules::ludo::maxNuts>, rules::ludo::maxSeats> ids_{};  // the ids of the pieces, by seat
  std::optional<Board> known_;                                                      // the last records
};

}  // namespace veloria
