#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace veloria {

// Some rewards can be given to the player only by a certain part of the game, which may not have started yet. This
// class stores such rewards until then. Each such part registers a function, the taker, for its kind of rewards.
//
//   KeptRewards::Register("profile_visitor", [](const std::string& days) { ... });
class KeptRewards {
 public:
  using Taker = std::function<void(const std::string& value)>;

  // Passes a reward to the function that was registered for rewards of its kind. If there is no such function yet,
  // stores the reward until one is registered.
  static void Keep(std::string_view kind, const std::string& value);
  // Registers the function that gives the player rewards of this kind. It gets all stored rewards at once, in the order
  // in which they came, and later ones as they come. What the function saves and the removal of the stored reward reach
  // the disk in one step. An empty function ends the registration.
  static void Register(std::string_view kind, Taker taker);
};

}  // namespace veloria
