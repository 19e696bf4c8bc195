#pragma once

#include <concepts>
#include <string>

#include "server/Core.h"

namespace veloria::server::players {

// What the services say to a player, in both languages of the game. What people wrote themselves stands in both alike.
struct Words {
  template <std::convertible_to<std::string> Text>
  Words(const Text& text) : fa(text), en(fa) {}
  Words(std::string persian, std::string english) : fa(std::move(persian)), en(std::move(english)) {}

  // In the language that the player's game speaks.
  const std::string& For(Core& core, const std::string& player) const;

  std::string fa;
  std::string en;
};

}  // namespace veloria::server::players
