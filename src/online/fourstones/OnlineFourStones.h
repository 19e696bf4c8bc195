#pragma once

#include "online/room/OnlineRoomManager.h"
#include "online/room/OnlineSeats.h"
#include "rules/fourstones/Game.h"

namespace veloria {

// Events that begin with a set and lay the table mean the whole table as it is now: a new round, or one that has been
// going on.
using FourStonesScreen = TableScreen<rules::fourstones::Game, rules::fourstones::Events>;

// Four Stones with people. Nobody but the server knows the stock, so the game isn't played again here: it is taken from
// the records as it stands, and what has changed is told as the events that the rules give at home.
class OnlineFourStones : public OnlineTable {
 public:
  OnlineFourStones(OnlineRoomManager& room, FourStonesScreen& screen) : room_(room), screen_(screen) {}
  ~OnlineFourStones() override { screen_.Clear(); }

  void Begin(const RoomMoment& now, bool isRejoin) override;
  void Follow(const RoomMoment& now) override;
  TableResult End(const RoomMoment& now) override;

  // What the player may do now. Nothing while the table hasn't shown how it came to this, and while the server has yet
  // to answer his last move.
  std::vector<rules::fourstones::Move> LegalMoves() const;
  // Sends a move, if it is one of those. The table shows it when the server says so.
  bool Play(const rules::fourstones::Move& move);

  // The game as of the last records; the table may be behind. The player has seat 0, and the stock is empty.
  const rules::fourstones::Game& GetGame() const { return game_; }

 private:
  using Records = models::RoomRoundData;
  using Event = rules::fourstones::Event;

  rules::fourstones::Game Read(const Records& round) const;
  // Whether the records are at most one card and one turn further than the game.
  bool IsNextStep(const Records& round) const;
  void ShowWhole(const rules::fourstones::Game& now);
  void ShowStep(const rules::fourstones::Game& now, const Records& round);
  void ShowResult(const Records& round);
  void Show(const char* kind, rules::fourstones::Events events);

  OnlineRoomManager& room_;
  FourStonesScreen& screen_;
  OnlineSeats seats_;
  rules::fourstones::Game game_;
  bool isDealt_ = false;
  std::size_t played_ = 0;      // cards of the round that the game knows
  bool isResultShown_ = false;  // that of the present round
  bool isWaiting_ = false;      // for the answer to a move
};

}  // namespace veloria
