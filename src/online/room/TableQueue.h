#pragma once

#include <functional>
#include <utility>

#include "online/core/ActionPipe.h"

namespace veloria {

// What an online table has yet to show, one thing after the other, whatever the game. It also knows when the table has
// caught up with the room, and whether the player still plays himself.
class TableQueue : public ActionPipe {
 public:
  TableQueue() : ActionPipe("TableQueue") {}
  ~TableQueue() { StopSyncing(); }

  // Once a frame.
  void Step();
  // Forgets everything, for the next room.
  void Dispose();

  // --- Catching up ---
  // Until the queue is empty the whole game runs faster; then `onSynced` is called.
  void StartSyncing(std::function<void()> onSynced);
  bool IsSyncing() const { return onSynced_ != nullptr; }
  // The next speed: 1, 3 and 7 times the usual one.
  void SetFastForward();
  void ResetFastForward();

  // --- Idle players ---
  static constexpr int kickLimit = 3;
  // The server moved in the player's place, or at Four Stones his turn has come, at a table that shows the present.
  // False when that was once too often: it isn't shown any more, and the player has to go. He is warned so many moves
  // earlier.
  bool CountIdleMove(int limit = kickLimit, int warning = 1);
  void ForgetIdleMoves() { idleMoves_ = 0; }
  // Whether the next one will be, told once.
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
