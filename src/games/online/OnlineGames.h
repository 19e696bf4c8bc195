#pragma once

namespace veloria {

class Online;

// The games that can be played with people. A game joins by saying how its rooms get their table:
//
//   const bool isRegistered = OnlineGames::Register([](Online& online) { online.room.tables["DuelRoom"] = ...; });
class OnlineGames {
 public:
  using Join = void (*)(Online& online);
  static bool Register(Join join);
  // Called once for each Online.
  static void JoinAll(Online& online);
};

}  // namespace veloria
