#pragma once

#include "server/rooms/RoomServices.h"

namespace veloria::server {

// An answer that is there at once.
template <typename Answer>
std::future<Answer> Known(Answer answer) {
  std::promise<Answer> promise;
  promise.set_value(std::move(answer));
  return promise.get_future();
}

// Replaces the parts of the server that a game room uses, such as players' accounts and prizes for spectators. This
// version does nothing, so that rooms can be tested alone.
inline RoomServices QuietServices() {
  return {.voices = [](auto&, auto&) {},
          .termsOf = [](auto&, int) { return MapTerms(); },
          .noteGuess = [](auto&, auto&, int) {},
          .settleGuesses = [](auto&, auto&) {},
          .returnGuesses = [](auto&) {},
          .beginDuel = [](auto&, auto&, auto&) { return Known(std::array<bool, 2>()); },
          .endDuel = [](auto&, auto&) {},
          .findCompany = [](auto&) { return std::nullopt; },
          .roomOf = [](auto&) { return std::string(); },
          .isSeeking = [](auto&) { return false; },
          .callFriend = [](auto&, auto&, auto&, auto&) {},
          .decline = [](auto&, auto&, bool) {},
          .areFriends = [](auto&, auto&) { return false; },
          .hasBlocked = [](auto&, auto&) { return false; },
          .meet = [](auto&, auto&, auto&) { return Known(std::vector<std::string>()); },
          .mayCall = [](auto&, auto&) { return true; },
          .clanOf = [](auto&) { return std::vector<std::string>(); },
          .isBanned = [](auto&) { return false; },
          .censored = [](auto& text) { return text; },
          .attest = [](auto&, auto&) {},
          .isModerator = [](auto&) { return false; },
          .signs = [](auto&, auto&) { return true; },
          .readsEnglish = [](auto&) { return false; },
          .isOffered = [](int) { return true; }};
}

}  // namespace veloria::server
