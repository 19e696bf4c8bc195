#pragma once

#include <functional>
#include <utility>

#include "online/core/ActionPipe.h"

namespace veloria {

// What an online table has yet to show, one thing after the other, whatever the game. The queue also knows when the
// table has caught up with the room, and whether the player still plays for themselves.
class TableQueue : public ActionPipe {
 public:
  TableQueue() : ActionPipe("TableQueue") {}
  ~TableQueue() { StopSyncing(); }

  // Called once a frame.
  void Step();
  // Forgets everything that the table has yet to show, so that the queue can serve the next room.
  void Dispose();

  // --- Catching up ---
  // Makes the whole game run faster until the table has shown everything that waits; then `onSynced` is called.
  void StartSyncing(std::function<void()> onSynced);
  bool IsSyncing() const { return onSynced_ != nullptr; }
  // Changes to the next speed for catching up: 1, 3 or 7 times the usual one.
  void SetFastForward();
  void ResetFastForward();

  // --- Idle players ---
  static constexpr int kickLimit = 3;
  // Counts a move that the server made in the player's place, or at Four Stones each turn of theirs, at a table that
  // shows the present. False when there were too many: the move isn't shown any more, and the player has to go. The
  // player is warned `warning` moves earlier.
  bool CountIdleMove(int limit = kickLimit, int warning = 1);
  void ForgetIdleMoves() { idleMoves_ = 0; }
  // Whether the player has to be warned that they will be out of the game if the server makes one more move for them;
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
