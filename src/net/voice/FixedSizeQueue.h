#pragma once

#include <deque>
#include <mutex>
#include <span>
#include <utility>
#include <vector>

namespace veloria::voice {

// Keeps the latest items, up to a fixed number. Any thread may use it.
template <typename T>
class FixedSizeQueue {
 public:
  explicit FixedSizeQueue(std::size_t maxSize) : maxSize_(maxSize) {}

  void Enqueue(std::span<const T> items) {
    const std::scoped_lock lock(mutex_);
    items_.insert(items_.end(), items.begin(), items.end());
    if (items_.size() > maxSize_) items_.erase(items_.begin(), items_.end() - static_cast<std::ptrdiff_t>(maxSize_));
  }
  // Takes out all items, the oldest first.
  std::vector<T> ReadAll() {
    const std::scoped_lock lock(mutex_);
    const std::deque<T> items = std::exchange(items_, {});
    return {items.begin(), items.end()};
  }
  std::size_t Count() const {
    const std::scoped_lock lock(mutex_);
    return items_.size();
  }

 private:
  const std::size_t maxSize_;
  mutable std::mutex mutex_;
  std::deque<T> items_;
};

}  // namespace veloria::voice
