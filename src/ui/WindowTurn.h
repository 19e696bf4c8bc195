#pragma once

#include <functional>

#include "engine/Routine.h"

namespace veloria {

// The one queue for all windows that open by themselves. A window takes a place of its rank, and keeps it for as long
// as the window is shown:
//
//   const WindowTurn turn(WindowTurn::Rank::Gift);
//   co_await turn.Comes();
//
// The window's turn comes when the main menu lies open, nothing lies over it, and no window of a higher rank waits or
// is shown. So no window has to know another one.
//
// A window that the player has just asked or paid for doesn't queue: it opens at once over any page, but not over a
// table.
class WindowTurn {
 public:
  // The ranks of windows that open by themselves; those with the first rank come first.
  enum class Rank {
    Asked,    // follows what the player has asked for and is reading: it comes next, over any page
    Rules,    // rules that the player has yet to accept
    Gain,     // what a game has brought: cups, coins, experience, and the levels that these lead to
    Call,     // a friend waits for the player's answer; the call itself comes over any page
    WayBack,  // a game goes on without the player
    Result,   // what the end of the last run kept from the player: a game's result, or the loss of their old account
    Gift,     // gifts, steps of the challenge, golden spins, codes that come late, points
    Offer     // what the player may buy, or watch an advert for
  };

  explicit WindowTurn(Rank rank);
  // Keeps a place in the queue for as long as this object exists. It only counts while `isDue` returns true.
  WindowTurn(Rank rank, std::function<bool()> isDue);
  WindowTurn(const WindowTurn&) = delete;
  WindowTurn& operator=(const WindowTurn&) = delete;
  ~WindowTurn();

  bool HasCome() const;
  Until Comes() const;
  // Waits for the turn of a window that only makes sense until the next game. When that game begins, the wait ends
  // without the turn having come.
  Until ComesBeforeGame() const;

  // Whether no window of a higher rank waits or is shown, whatever page lies open.
  static bool IsNext(Rank rank);
  // Whether the player sits at a table or is on their way to one: no window may lie over it.
  static bool IsAtTable();

 private:
  const Rank rank_;
  const std::function<bool()> isDue_;  // without this function the place always counts
};

}  // namespace veloria
