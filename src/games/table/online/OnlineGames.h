#pragma once

#include <vector>

namespace veloria {

class Online;
namespace matches {
class MatchRoom;
}

// A list of functions by which online games connect their tables to the server's rooms. Each kind of server has a list
// of its own. A game adds its function like this:
//
//   VELORIA_AT_START { OnlineGames::Register([](Online& online) { online.room.tables["DuelRoom"] = ...; }); }
template <typename... Places>
class JoinedGames {
 public:
  using Join = void (*)(Places&... places);
  static void Register(Join join) { Joins().push_back(join); }
  // Calls all functions of the list, so that every game connects its table to the rooms of this server.
  static void JoinAll(Places&... places) {
    for (const Join join : Joins()) join(places...);
  }

 private:
  static std::vector<Join>& Joins() {
    static std::vector<Join> joins;
    return joins;
  }
};

using OnlineGames = JoinedGames<Online>;
// The list for games that are played on the match server, which is separate from the main game server.
using MatchGames = JoinedGames<Online, matches::MatchRoom>;

}  // namespace veloria
