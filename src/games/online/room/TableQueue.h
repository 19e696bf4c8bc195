#pragma once

#include <functional>
#include <utility>

#include "games/online/core/ActionPipe.h"

namespace veloria {

// The events of an online room that the table still has to show on the screen, in their order. Also knows whether the
// table has shown everything so far, and counts the moves that the server makes for an idle player.
class TableQueue : public ActionPipe {
 public:
  TableQueue() : ActionPipe("TableQueue") {}
  ~TableQueue() { StopSyncing(); }

  // Shows the next waiting event, if the last one has ended. Called in every frame.
  void Step();
  // Removes all events and counts of the last room, so that the queue can be used for the next one.
  void Dispose();

  // --- Catching up ---
  // Speeds up the game until the table has shown all waiting events; then calls `onSynced`.
  void StartSyncing(std::function<void()> onSynced);
  bool IsSyncing() const { return onSynced_ != nullptr; }
  // Tells whether the room has events that the table doesn't know yet. The table hasn't caught up before.
  std::function<bool()> isBehind;
  // Switches to the next speed at which missed moves are shown: 1, 3 or 7 times the usual one.
  void SetFastForward();
  void ResetFastForward();

  // --- Idle players ---
  static constexpr int kickLimit = 3;
  // Counts a move that the server has made because the local player was idle. After `limit` such moves the player must
  // leave the table, and the result is false; `warning` moves earlier they are warned. Moves from before the table has
  // caught up with the room don't count.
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
