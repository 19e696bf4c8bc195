#pragma once

#include <string>
#include <variant>

#include "progression/Deeds.h"

namespace veloria {

// Tells what the player, on seat 0, has done by one move, at home or online. Only the first card of a move is its
// player's own doing.
template <typename Events>
void CountShedding(const Events& events) {
  for (const auto& event : events) {
    const bool isPlayed = std::visit(
        [](const auto& told) {
          if constexpr (requires { told.seat, told.card.value; }) {
            if (told.seat == 0) Deeds::Count("play_" + std::to_string(told.card.value));
            return true;
          }
          return false;
        },
        event);
    if (isPlayed) return;
  }
}

}  // namespace veloria
