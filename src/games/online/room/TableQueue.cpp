/*
 * Shows a room's events one by one and, while the table catches up, runs the game at a higher
 * speed. Step must run in every frame, because only there is the end of the backlog noticed.
 */
#include "games/online/room/TableQueue.h"

#include "engine/World.h"

namespace veloria {

void TableQueue::Step() {
  RunNext();
  if (!IsSyncing() || !IsEmpty() || (isBehind && isBehind())) return;
  // The callback is taken out before it runs, so IsSyncing is already false inside it.
  const std::function<void()> onSynced = std::exchange(onSynced_, nullptr);
  ResetFastForward();
  onSynced();
}

void TableQueue::Dispose() {
  Clear();
  StopSyncing();
  idleMoves_ = 0;
  hasToGo_ = warns_ = false;
}

void TableQueue::StartSyncing(std::function<void()> onSynced) {
  if (!IsSyncing()) SetFastForward();
  onSynced_ = std::move(onSynced);
}

void TableQueue::StopSyncing() {
  if (std::exchange(onSynced_, nullptr)) ResetFastForward();
}

void TableQueue::SetFastForward() {
  const float speed = Time::Scale();
  Time::SetScale(speed == 1 ? 3 : speed == 3 ? 7 : 1);
}

void TableQueue::ResetFastForward() { Time::SetScale(1); }

bool TableQueue::CountIdleMove(int limit, int warning) {
  // With limit 3 and warning 1, the second counted move sets the warning and the third makes the
  // player go.
  if (IsEmpty() && !IsSyncing()) warns_ = ++idleMoves_ == limit - warning;
  if (idleMoves_ >= limit) hasToGo_ = true;
  return !hasToGo_;
}

}  // namespace veloria
