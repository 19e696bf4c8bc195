#pragma once

#include "games/ludo/rules/Game.h"
#include "games/online/room/FollowedGame.h"
#include "models/room/Ludo.h"

namespace veloria {

// The screen that shows an online Ludo table. It also shows how much time the player has for their turn, and how many
// turns each player may still miss. If it gets no events, it must show the whole board anew.
class LudoScreen : public TableScreen<rules::ludo::Game, rules::ludo::Events> {
 public:
  // Gives the turn to the player on this seat, who must roll the die. The timer of the turn starts anew, even if it was
  // this player's turn before.
  virtual void ChangeTurn(int seat, Turn turn) = 0;
  // The player's last move was lost because of the connection. Lets them make it again in the time that remains for
  // their turn.
  virtual void OfferAgain(Turn turn) = 0;
  // Shows for each seat how many more turns the player may miss before they are removed.
  virtual void SetNotPlayCounterRemaining(const std::vector<int>& turns) = 0;
};

// An online Ludo game for two, four or six players. The server runs the game, and this class repeats each move in a
// local copy, so that the table is shown in the same way as in an offline game. If a move isn't possible in the copy,
// the whole board is copied from the server.
//
// In the copy the local player always has seat 0, and the positions on the board are counted from the place where their
// pieces enter.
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
  // Replaces the local copy of the game by the state that the server has sent.
  void TakeBoard(const Board& board);
  // Repeats the server's last moves in the local copy of the game. Returns false if the copy then differs from the
  // server's board.
  bool FollowBoard(const Board& board);
  // Makes a move in the local copy of the game. Returns false if the rules don't allow it.
  bool Try(int seat, const rules::ludo::Move& move);
  void ChangeTurn(int seat);
  void ShowIdleTurns(const Board& board);

  // Returns the positions of all pieces, on a board that is turned so that the local player's corner comes first.
  // Pieces of players without a seat are left out.
  decltype(rules::ludo::Table::places) PlacesOf(const Board& board);
  // Each player sees the board turned to their own corner. Converts a position on the server's board to the one on a
  // board that is turned by this many corners.
  int Turned(int place, int corners) const;

  int corner_ = 0;  // the corner of the server's board where the local player's pieces start
  // For each seat, the ids that the server has given to the player's pieces.
  std::array<std::array<int, rules::ludo::maxNuts>, rules::ludo::maxSeats> ids_{};
  // The board in the state in which the server has last sent it.
  std::optional<Board> known_;
};

}  // namespace veloria
