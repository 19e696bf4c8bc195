#pragma once

#include <array>
#include <functional>
#include <string>

namespace veloria::server {

// Somebody at a table for two, and his points.
struct Duellist {
  std::string id;  // a computer player's belongs to nobody
  std::string name;
  int points = 0;
};
using Duellists = std::array<Duellist, 2>;

// Tells the clans of duels in their name. Called on the rooms' thread; where nothing is plugged in, nobody duels.
struct ClanDuels {
  // A game begins on that map. Returns who of them plays for his clan's cups.
  std::function<std::array<bool, 2>(const std::string& room, const std::string& map, const Duellists& players)> begin;
  std::function<void(const std::string& room, const Duellists& players)> end;
};
ClanDuels& TheClanDuels();

}  // namespace veloria::server
