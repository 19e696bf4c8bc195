#pragma once

#include <map>
#include <string>

#include "base/Random.h"

namespace veloria {

// Makes the idempotency keys of requests that switch something on or off, such as the star of a friend. If such a
// request got no answer, the server may have carried it out all the same. So the next request gets the same key, as
// long as the player still sees the old state.
class SwitchKey {
 public:
  static const std::string& Of(const std::string& what, bool isOn) {
    const auto [order, isNew] = open_.try_emplace(what, isOn, "");
    if (isNew || order->second.first != isOn) order->second = {isOn, NewRandomId()};
    return order->second.second;
  }
  static void Answered(const std::string& what) { open_.erase(what); }

 private:
  // For each switch whose last request got no answer: the state that the player saw, and the key of the request.
  static inline std::map<std::string, std::pair<bool, std::string>> open_;
};

}  // namespace veloria
