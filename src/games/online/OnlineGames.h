#pragma once

#include <vector>

namespace veloria {

class Online;
namespace matches {
class MatchRoom;
}

// The games that can be played with people, by the network whose rooms they have. A game joins by saying how these get
// their table:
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
  // Called once for each Online.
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
// At the tables of the match server.
using MatchGames = JoinedGames<Online, matches::MatchRoom>;

}  // namespace veloria
