#pragma once

#include <vector>

namespace veloria {

class Online;
namespace matches {
class MatchRoom;
}

// The online games, by the network whose rooms they have. A game joins by a function that gives those rooms their
// table:
//
//   const bool isRegistered = OnlineGames::Register([](Online& online) { online.room.tables["DuelRoom"] = ...; });
template <typename... Places>
class JoinedGames {
 public:
  using Join = void (*)(Places&... places);
  static bool Register(Join join) {
    Joins().push_back(join);
    return true;
  }
  // Registers the tables of all games for the rooms of this Online; called once for each Online.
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
// The games that are played at the tables of the match server.
using MatchGames = JoinedGames<Online, matches::MatchRoom>;

}  // namespace veloria
