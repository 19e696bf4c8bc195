#pragma once

#include <functional>

#include "engine/Routine.h"

namespace veloria {

// The one line for all windows that open by themselves. A window takes a place of its rank, and keeps it for as long as
// it is shown:
//
//   const WindowTurn turn(WindowTurn::Rank::Gift);
//   co_await turn.Comes();
//
// Its turn comes when the main menu lies open, nothing lies over it, and nobody of a higher rank waits or is shown. So
// no window has to know another one.
//
// What the player has just asked or paid for stands in no line: it opens at once over any page, but not over a table.
class WindowTurn {
 public:
  // The first comes first.
  enum class Rank {
    Asked,    // behind what he has asked for and reads: this comes next, and over any page
    Rules,    // he has yet to accept them
    Gain,     // what a game has brought: cups, coins, experience, the levels that it leads to
    Call,     // a friend waits for his answer; the call itself comes over any page
    WayBack,  // a game goes on without him
    Result,   // what the end of the last run kept from him: a game's result, the loss of his old account
    Gift,     // gifts, steps of the challenge, golden spins, codes that come late, points
    Offer     // what he may buy, or watch a film for
  };

  explicit WindowTurn(Rank rank);
  // Stands there for good, and counts while it is shown or due.
  WindowTurn(Rank rank, std::function<bool()> isDue);
  WindowTurn(const WindowTurn&) = delete;
  WindowTurn& operator=(const WindowTurn&) = delete;
  ~WindowTurn();

  bool HasCome() const;
  Until Comes() const;
  // For what only makes sense until the next game: ends when that begins, too, and then the turn hasn't come.
  Until ComesBeforeGame() const;

  // Whether nobody of a higher rank waits or is shown, whatever page lies open.
  static bool IsNext(Rank rank);
  // Whether a table lies before him or is on its way: nothing may lie over it.
  static bool IsAtTable();

 private:
  const Rank rank_;
  const std::function<bool()> isDue_;  // always, without one
};

}  // namespace veloria
