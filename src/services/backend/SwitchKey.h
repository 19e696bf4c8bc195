#pragma once

#include <map>
#include <string>

#include "base/Random.h"

namespace veloria {

// Some orders only turn something round, such as the star of a friend. One that got no answer may have been heard, so
// the next one means the same, and has the same key, as long as the player still sees the old state.
class SwitchKey {
 public:
  static const std::string& Of(const std::string& what, bool isOn) {
    const auto [order, isNew] = open_.try_emplace(what, isOn, "");
    if (isNew || order->second.first != isOn) order->second = {isOn, NewRandomId()};
    return order->second.second;
  }
  static void Answered(const std::string& what) { open_.erase(what); }

 private:
  static inline std::map<std::string, std::pair<bool, std::string>> open_;  // the state he saw, and the key
};

}  // namespace veloria
