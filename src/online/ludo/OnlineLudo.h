#pragma once

#include "models/room/Ludo.h"
#include "online/room/FollowedGame.h"
#include "rules/ludo/Game.h"

namespace veloria {

// The screen of an online Ludo table. It also shows how much time the current player has left, and how many more turns
// idle players may miss. If it gets a game without any event, it must set the board up anew from the game's state.
class LudoScreen : public TableScreen<rules::ludo::Game, rules::ludo::Events> {
 public:
  // Gives the turn to the player on this seat, who must roll the die. The timer of the turn starts anew, even if it was
  // this player's turn before.
  virtual void ChangeTurn(int seat, Turn turn) = 0;
  // Lets the player repeat a move that was lost with the connection, in the time that is left for the turn.
  virtual void OfferAgain(Turn turn) = 0;
  // Tells for each seat how many more turns its player may miss.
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

  // Asks the server to roll the die or to move a piece. The number in a `Roll` is ignored, because the server rolls.
  bool Send(const rules::ludo::Move& move) override;
  bool IsOn() const override;
  // Sets the local copy of the game up as the server's records describe it.
  void TakeBoard(const Board& board);
  // Repeats new moves from the server's records in the local copy of the game. False when the copy then differs from
  // the records.
  bool FollowBoard(const Board& board);
  // Makes a move in the local copy of the game. False when the rules don't allow it.
  bool Try(int seat, const rules::ludo::Move& move);
  void ChangeTurn(int seat);
  void ShowIdleTurns(const Board& board);

  // The positions of all pieces on the board, turned as the local player sees it. Pieces whose player has no seat are
  // left out.
  decltype(rules::ludo::Table::places) PlacesOf(const Board& board);
  // Converts a position on the server's board into the same one on a board that is turned by this many corners.
  int Turned(int place, int corners) const;

  int corner_ = 0;  // the local player's corner on the server's board
  // The server's ids of the pieces, by seat.
  std::array<std::array<int, rules::ludo::maxNuts>, rules::ludo::maxSeats> ids_{};
  // The board as the server has last described it.
  std::optional<Board> known_;
};

}  // namespace veloria
