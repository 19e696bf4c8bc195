#pragma once

#include "models/room/Ludo.h"
#include "online/room/OnlineRoomManager.h"
#include "rules/ludo/Game.h"

namespace veloria {

// A table of Ludo online also shows the time of whoever is on turn, and what the idle may still miss. To show a game
// without any event means to set the board up as that game stands.
class LudoScreen : public TableScreen<rules::ludo::Game, rules::ludo::Events> {
 public:
  bool isRejoin = false;  // set before Begin: the game has been going on

  // This seat is to roll; also when it was on turn before. Its time begins anew.
  virtual void ChangeTurn(int seat, Turn turn) = 0;
  // By seat: how many turns it may still let run out.
  virtual void SetNotPlayCounterRemaining(const std::vector<int>& turns) = 0;
};

// Ludo with people, at tables of two, four and six. The server rolls and moves; this does the same in a game of its
// own, so that the table gets the very events that it gets at home. Whatever doesn't fit is taken from the records as
// it is.
//
// Here the local player has seat 0, and the board is turned so that his entry is place 0.
class OnlineLudo : public OnlineTable {
 public:
  OnlineLudo(OnlineRoomManager& room, LudoScreen& screen) : room_(room), screen_(screen) {}
  ~OnlineLudo() override { screen_.Clear(); }

  void Begin(const RoomMoment& now, bool isRejoin) override;
  void Follow(const RoomMoment& now) override;
  TableResult End(const RoomMoment& now) override;

  // What the player may do now; any Roll asks the server for one. Nothing while the table hasn't shown how it came to
  // this, and while the server has yet to answer his last move.
  std::vector<rules::ludo::Move> LegalMoves() const;
  // Sends a move, if it is one of those. The table shows it when the server says so.
  bool Play(const rules::ludo::Move& move);

  // The game as of the last records; the table may be behind.
  const rules::ludo::Game& GetGame() const { return game_; }

 private:
  using Board = models::ludo::RoomDynamicData;

  // Sets the game up as the records have it.
  void TakeBoard(const Board& board);
  // Does what is new in them. False when that doesn't lead to where they are.
  bool FollowBoard(const Board& board);
  bool Apply(int seat, const rules::ludo::Move& move);
  void Show(const char* kind, rules::ludo::Events events);
  void ChangeTurn(int seat);
  void ShowIdleTurns(const Board& board);

  // Counted from the local player on. Throws Error for who has no seat.
  int SeatOf(const std::string& playerId) const;
  // The pieces of the records, as they stand on the turned board. Those of strangers are left out.
  decltype(rules::ludo::Table::places) PlacesOf(const Board& board);
  // A place of the server's board after it was turned by so many corners.
  int Turned(int place, int corners) const;

  OnlineRoomManager& room_;
  LudoScreen& screen_;
  std::string me_;
  std::vector<std::string> seats_;  // the players by seat
  bool isVisitor_ = false;
  bool isSecondTeam_ = false;
  int corner_ = 0;  // the local player's, on the server's board
  rules::ludo::Game game_;
  std::array<std::array<int, rules::ludo::maxNuts>, rules::ludo::maxSeats> ids_{};  // of the pieces
  std::optional<Board> known_;                                                      // the last records
  bool isWaiting_ = false;                                                          // for the answer to a move
};

}  // namespace veloria
