#pragma once

#include <functional>
#include <utility>

#include "online/core/ActionPipe.h"

namespace veloria {

// The events that an online table still has to show, in their order. The queue also knows when the table has caught up
// with the room, and whether the player still makes their own moves.
class TableQueue : public ActionPipe {
 public:
  TableQueue() : ActionPipe("TableQueue") {}
  ~TableQueue() { StopSyncing(); }

  // Called once a frame.
  void Step();
  // Removes all events that the table hasn't shown yet, so that the queue can be used for the next room.
  void Dispose();

  // --- Catching up ---
  // Speeds up the whole game until the table has shown all waiting events; then `onSynced` is called.
  void StartSyncing(std::function<void()> onSynced);
  bool IsSyncing() const { return onSynced_ != nullptr; }
  // Switches to the next speed at which missed moves are shown: 1, 3 or 7 times the usual one.
  void SetFastForward();
  void ResetFastForward();

  // --- Idle players ---
  static constexpr int kickLimit = 3;
  // Counts a move that the server has made for an idle player; at Four Stones, each turn of theirs is counted. Only
  // moves at a table that has caught up with the room count. Returns false after too many of them: the move isn't shown
  // any more, and the player is removed. The player is warned `warning` moves earlier.
  bool CountIdleMove(int limit = kickLimit, int warning = 1);
  void ForgetIdleMoves() { idleMoves_ = 0; }
  // Whether the player must now be warned that they will be removed if the server has to make one more move for them;
  // true only once.
  bool TakeWarning() { return std::exchange(warns_, false); }
  bool HasToGo() const { return hasToGo_; }

 private:
  void StopSyncing();

  std::function<void()> onSynced_;
  int idleMoves_ = 0;
  bool warns_ = false;
  bool hasToGo_ = false;
};

}  // namespace veloria
