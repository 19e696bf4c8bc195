/*
 * Keeps the sum of the bytes that wait on all links. When a change lifts the sum above the limit,
 * the link with the most waiting bytes is ended and no longer counted.
 */
#include "net/transport/Backlog.h"

#include <algorithm>
#include <mutex>
#include <set>

namespace veloria::net {

namespace {

constexpr std::size_t mostBacklog = 128 * 1024 * 1024;

std::mutex backlogMutex;  // protects everything here, also the members of each object
std::size_t backlogOfAll = 0;
std::set<Backlog*> backlogs;

}  // namespace

Backlog::Backlog(std::function<void()> end) : end_(std::move(end)) {}

Backlog::~Backlog() { Set(0); }

void Backlog::Set(std::size_t size) {
  const std::scoped_lock lock(backlogMutex);
  if (isOver_ || size == size_) return;
  // Unsigned numbers wrap, so this also works for a shrinking size: from 10 to 4 it takes 6 off
  // the sum.
  backlogOfAll += size - size_;
  if (size_ == 0) backlogs.insert(this);
  size_ = size;
  if (size_ == 0) backlogs.erase(this);
  while (backlogOfAll > mostBacklog) {
    Backlog* const largest = *std::ranges::max_element(backlogs, {}, &Backlog::size_);
    backlogs.erase(largest);
    backlogOfAll -= largest->size_;
    largest->isOver_ = true;
    // The lock is still held here, so `end_` must not call Set or destroy a Backlog: both would
    // lock the mutex again.
    largest->end_();
  }
}

}  // namespace veloria::net
