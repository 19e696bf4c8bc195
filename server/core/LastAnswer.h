#pragma once

#include <functional>
#include <mutex>
#include <string>

namespace veloria::server {

// Keeps the answer to a request that every game sends, until the data from which the answer was made change.
class LastAnswer {
 public:
  // Returns the stored answer as long as `facts` stays the same; otherwise makes a new one. `facts` is a text that must
  // be different whenever the answer would be different.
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
