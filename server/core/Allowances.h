#pragma once

#include <map>
#include <mutex>
#include <string>
#include <unordered_map>

#include "server/configuration/Limits.h"

namespace veloria::server {

// Counts how often each player does things that are only allowed so many times an hour or a day.
class Allowances {
 public:
  // Counts an action that is limited for each player, such as inviting a friend, as done `times` times more. Returns
  // whether the player is still within the limit.
  bool CountAction(const limits::Rate& rate, const std::string& player, std::int64_t now, int times = 1) {
    const std::lock_guard lock(mutex_);
    Span& span = spans_[rate.what];
    if (const std::int64_t begin = now / rate.seconds; begin != span.begin) span = {begin, {}};
    return (span.times[player] += times) <= rate.most;
  }

  // Takes back what was counted for a request, since the request has failed.
  void GiveBack(const limits::Rate& rate, const std::string& player, std::int64_t now) {
    const std::lock_guard lock(mutex_);
    Span& span = spans_[rate.what];
    if (now / rate.seconds == span.begin) --span.times[player];
  }

 private:
  struct Span {
    std::int64_t begin = 0;
    std::unordered_map<std::string, int> times;
  };

  std::mutex mutex_;
  std::map<std::string, Span> spans_;
};

}  // namespace veloria::server
