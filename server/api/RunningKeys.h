#pragma once

#include <mutex>
#include <set>
#include <string>

namespace veloria::server {

// Remembers which requests are being answered right now, by the key that the client sends with each of them. A client
// that loses patience and sends a request again is told to wait for the first answer.
class RunningKeys {
 public:
  // Marks the request with this key as being answered for as long as this object exists. `Free` is false if it was
  // marked already; requests without a key are never marked.
  class Hold {
   public:
    Hold(RunningKeys& keys, const std::string& key) : keys_(keys), key_(key) {
      const std::lock_guard lock(keys_.mutex_);
      free_ = key_.empty() || keys_.running_.insert(key_).second;
    }
    ~Hold() {
      const std::lock_guard lock(keys_.mutex_);
      if (free_) keys_.running_.erase(key_);
    }
    Hold(const Hold&) = delete;
    Hold& operator=(const Hold&) = delete;

    bool Free() const { return free_; }

   private:
    RunningKeys& keys_;
    const std::string key_;
    bool free_ = false;
  };

 private:
  std::mutex mutex_;
  std::set<std::string> running_;
};

}  // namespace veloria::server
