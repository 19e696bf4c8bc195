#pragma once

#include <optional>

#include "base/Random.h"
#include "models/room/Players.h"
#include "server/rooms/Room.h"

namespace veloria::server {

// Lets one of the residents (computer players that look like people) at a table show an emoji when the game with people
// begins and when it ends. They use no words, since praise after a lost game sounds like mockery.
class Courtesy {
 public:
  Courtesy(Room& room, const models::RoomPlayersData& players, Random& random)
      : room_(room), players_(players.onlinePlayers), random_(random) {}

  void OnStarted();
  void OnEnded();
  // Called regularly.
  void Tick();

 private:
  struct Emoji {
    int number = 0;
    Clock::time_point due;
  };
  Room& room_;
  const models::List<models::RoomOnlinePlayer>& players_;
  Random& random_;
  std::optional<Emoji> next_;
};

}  // namespace veloria::server
