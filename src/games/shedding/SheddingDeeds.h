#pragma once

#include <string>
#include <variant>

#include "progression/Deeds.h"

namespace veloria {

// Tells challenges and achievements which cards of the player, on seat 0, were played by one move, in offline and
// online games. That includes cards that the game has played automatically for the player.
template <typename Events>
void CountShedding(const Events& events) {
  for (const auto& event : events) {
    std::visit(
        [](const auto& told) {
          if constexpr (requires { told.seat, told.card.value; }) {
            if (told.seat == 0) Deeds::Count("play_" + std::to_string(told.card.value));
          }
        },
        event);
  }
}

}  // namespace veloria
