/*
 * Starts at most one queued step per call and recognizes the end of a step by the release of its
 * turn.
 */
#include "games/online/core/ActionPipe.h"

#include "games/online/core/DebugUtil.h"

namespace veloria {

void ActionPipe::RunNext() {
  if (IsBusy() || IsEmpty()) return;
  const Entry next = std::move(waiting_.front());
  // Removed before it runs, so that the step itself may add steps or clear the queue.
  waiting_.pop_front();
  Turn turn = std::make_shared<char>();
  running_ = turn;
  DebugUtil::LogNormal(owner_, "CheckActionPipe", "Fetching Pipe State \"" + next.name + "\"");
  // The turn is moved into the step, so no copy stays here to keep the queue busy.
  DebugUtil::Guard(owner_, next.name, [&] { next.step(std::move(turn)); });
}

void ActionPipe::Clear() {
  waiting_.clear();
  running_.reset();
}

}  // namespace veloria
