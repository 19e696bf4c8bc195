#pragma once

#include "server/rooms/House.h"

namespace veloria::server {

// Stands in for the services that a room needs. It knows no players, and promises no prizes.
inline House QuietHouse() {
  return {.voices = [](auto&, auto&) {},
          .promises = [](auto&, int) { return Promise(); },
          .noteGuess = [](auto&, auto&, int) {},
          .settleGuesses = [](auto&, auto&) {},
          .beginDuel = [](auto&, auto&, auto&) { return std::array<bool, 2>(); },
          .endDuel = [](auto&, auto&) {},
          .decline = [](auto&, auto&, bool) {},
          .isBanned = [](auto&) { return false; },
          .attest = [](auto&, auto&) {},
          .isModerator = [](auto&) { return false; },
          .signs = [](auto&, auto&) { return true; },
          .readsEnglish = [](auto&) { return false; },
          .isOffered = [](int) { return true; }};
}

}  // namespace veloria::server
