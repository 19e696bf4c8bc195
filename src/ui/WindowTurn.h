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
  // The ranks of windows that open by themselves. If several windows wait, the one with the earliest rank in this list
  // opens first.
  enum class Rank {
    Asked,    // a window that follows from what the player has asked for and is reading: it comes next, over any page
    Rules,    // the rules of the game, if the player has yet to accept them
    Gain,     // the rewards of a game: cups, coins, experience, and new levels
    Call,     // an invitation by a friend who waits for the player's answer
    WayBack,  // the offer to return to a game that goes on without the player
    Result,   // what the player missed when the game was closed: a game's result, or the loss of their old account
    Gift,     // gifts, rewards of challenges, free spins, codes that come late, and points
    Offer     // what the player may buy, or watch an advert for
  };

  explicit WindowTurn(Rank rank);
  // Keeps a window's place in the queue for as long as this object exists. The place only counts while `isDue` returns
  // true.
  WindowTurn(Rank rank, std::function<bool()> isDue);
  WindowTurn(const WindowTurn&) = delete;
  WindowTurn& operator=(const WindowTurn&) = delete;
  ~WindowTurn();

  bool HasCome() const;
  Until Comes() const;
  // Waits for the turn of a window that is only useful until the next game. If that game begins first, the wait ends,
  // and the window must not open.
  Until ComesBeforeGame() const;

  // Whether no window of a higher rank waits or is shown, whatever page is open.
  static bool IsNext(Rank rank);
  // Whether the player sits at a table or is about to enter one. No window that opens by itself may cover it.
  static bool IsAtTable();

 private:
  const Rank rank_;
  // Whether the window's place in the queue counts now; without this function it always does.
  const std::function<bool()> isDue_;
};

}  // namespace veloria
