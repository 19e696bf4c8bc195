#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace veloria {

// Keeps rewards that only a certain part of the game can give to the player, until that part has started. Each such
// part registers a function, the taker, for its kind of rewards.
//
//   KeptRewards::TakeOver("profile_visitor", [](const std::string& days) { ... });
class KeptRewards {
 public:
  using Taker = std::function<void(const std::string& value)>;

  // Passes a reward to the taker for its kind, or stores it until there is one.
  static void Keep(std::string_view kind, const std::string& value);
  // Registers a taker. It gets all stored rewards at once, in the order in which they came, and later ones as they
  // come. What the taker stores is written together with the removal of the reward. An empty function ends the
  // registration.
  static void TakeOver(std::string_view kind, Taker taker);
};

}  // namespace veloria
