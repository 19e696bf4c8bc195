#pragma once

#include <functional>
#include <mutex>
#include <string>

namespace veloria::server {

// The last answer to a question that all games ask, kept for as long as what it was made of stays the same.
class LastAnswer {
 public:
  // `facts` names what the answer depends on.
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
