#pragma once

#include <string>
#include <variant>

#include "games/progression/Deeds.h"

namespace veloria {

// Counts for challenges and achievements which cards the player, on seat 0, has played in one move. Cards that were
// played automatically for the player count, too.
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
