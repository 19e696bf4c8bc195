#pragma once

#include <optional>

#include "base/Random.h"
#include "models/room/Players.h"
#include "server/rooms/Room.h"

namespace veloria::server {

// Lets one of the residents (computer players that look like people) at a table show an emoji when the game with people
// begins and when it ends. They use no words, since praise after a lost game sounds like mockery. Only a partner who
// has come along from the last game is glad of it once.
class ResidentGreetings {
 public:
  ResidentGreetings(Room& room, const models::RoomPlayersData& players, Random& random)
      : room_(room), players_(players.onlinePlayers), random_(random) {}

  // `oldPartner` is the resident who is a player's partner for the second time in a row; empty when there is none.
  void OnStarted(const std::string& oldPartner);
  void OnEnded();
  // Called regularly.
  void Tick();
  void Keep(Keeper& keeper);

 private:
  struct Remark {
    int number = 0;  // that of the emoji, or of the phrase
    Clock::time_point due;
    std::string speaker;  // who says the phrase; empty for an emoji, which any resident can show
    void Keep(Keeper& keeper);
  };
  Room& room_;
  const models::List<models::RoomOnlinePlayer>& players_;
  Random& random_;
  std::optional<Remark> next_;
};

}  // namespace veloria::server
