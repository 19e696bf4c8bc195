#pragma once

#include <functional>

#include "engine/Routine.h"

namespace veloria {

// The queue of all windows that open by themselves, such as gifts and offers. It makes them open one after the other. A
// window joins the queue with a rank, and stays in it until the window closes:
//
//   const WindowTurn turn(WindowTurn::Rank::Gift);
//   co_await turn.Comes();
//
// A window may open when the player sees the main menu, nothing lies over it, and no window of a higher rank waits or
// is open. So the windows don't have to know each other.
//
// A window that the player has just asked or paid for doesn't have to wait for this: it opens at once over any page,
// but not over a table.
class WindowTurn {
 public:
  // The ranks of the windows in the queue. If several windows wait, the one whose rank comes first in this list opens
  // first.
  enum class Rank {
    // A window that the player has asked for, such as the prize of a wheel they have turned; it opens first, over any
    // page.
    Asked,
    Rules,    // the window with the terms for using the game, which the player must accept
    Gain,     // windows with the rewards of a game: cups, coins, experience, and new levels
    Call,     // the window with an invitation by a friend who waits for the player's answer
    WayBack,  // the window that offers to return to a game that goes on without the player
    // Windows with news, such as a result that the player hasn't seen yet, or the loss of their old account.
    Result,
    Gift,      // windows with gifts, such as rewards of challenges or spins of the wheel of fortune
    Counting,  // no window, but what a gift has brought, such as coins that fly to their counter
    Offer      // windows that offer something, such as a purchase or a reward for watching an advert
  };

  explicit WindowTurn(Rank rank);
  // Gives a window a place in the queue for as long as this object exists. While `isDue` returns false, other windows
  // don't have to wait for it.
  WindowTurn(Rank rank, std::function<bool()> isDue);
  WindowTurn(const WindowTurn&) = delete;
  WindowTurn& operator=(const WindowTurn&) = delete;
  ~WindowTurn();

  bool HasCome() const;
  Until Comes() const;
  // Waits until a window may open, but only until the player's next game begins. If the game begins first, the window
  // must not open any more.
  Until ComesBeforeGame() const;

  // Whether no window of a higher rank is open or waits in the queue. This doesn't check which page the player sees.
  static bool IsNext(Rank rank);
  // Whether a window of this rank is open or waits in the queue.
  static bool IsDue(Rank rank);
  // Whether the player sits at a table or is about to enter one. No window that opens by itself may cover it.
  static bool IsAtTable();

 private:
  const Rank rank_;
  // Tells whether other windows have to wait for this one now. If this function is missing, they always have to.
  const std::function<bool()> isDue_;
};

}  // namespace veloria
