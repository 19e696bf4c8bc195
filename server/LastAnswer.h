#pragma once

#include <functional>
#include <mutex>
#include <string>

namespace veloria::server {

// Keeps the last answer to a question that all games ask, for as long as the facts behind it stay the same.
class LastAnswer {
 public:
  // Returns the stored answer, or makes a new one if `facts`, which name everything that the answer depends on, have
  // changed.
  std::string For(const std::string& facts, const std::function<std::string()>& make) {
    const std::lock_guard lock(mutex_);
    if (facts != facts_) {
      answer_ = make();
      facts_ = facts;
    }
    return answer_;
  }

 private:
  std::mutex mutex_;
  std::string facts_;
  std::string answer_;
};

}  // namespace veloria::server
