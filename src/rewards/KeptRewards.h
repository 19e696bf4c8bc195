#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace veloria {

// What a player is given for parts of the game that only their own subjects can give. Each registers as the taker of
// its kind; until then what was given stays with all that the player owns.
//
//   KeptRewards::TakeOver("profile_visitor", [](const std::string& days) { ... });
class KeptRewards {
 public:
  using Taker = std::function<void(const std::string& value)>;

  // Hands it to the taker of its kind, or keeps it for one.
  static void Keep(std::string_view kind, const std::string& value);
  // `taker` gets at once whatever was kept, in the order in which it came, and from now on all that comes. An empty one
  // ends this. What it stores is stored together with the reward's leaving.
  static void TakeOver(std::string_view kind, Taker taker);
};

}  // namespace veloria
