#pragma once

#include <map>
#include <string>

#include "base/Random.h"

namespace veloria {

// Makes the idempotency keys of requests that switch something on or off, for example mark a friend as a favourite. If
// the answer to such a request is lost and the player taps again, the second request gets the same key, so that the
// server doesn't switch twice.
class SwitchKey {
 public:
  static const std::string& Of(const std::string& what, bool isOn) {
    const auto [order, isNew] = open_.try_emplace(what, isOn, "");
    if (isNew || order->second.first != isOn) order->second = {isOn, NewRandomId()};
    return order->second.second;
  }
  static void Answered(const std::string& what) { open_.erase(what); }

 private:
  // The switches whose last request got no answer, each with the state that the player saw before and the key of the
  // request.
  static inline std::map<std::string, std::pair<bool, std::string>> open_;
};

}  // namespace veloria
