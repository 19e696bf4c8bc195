#pragma once

#include "server/games/waiting/WaitingTable.h"

namespace veloria::server {

// The nameless computer players whom the game of a table's creator has sent.
class ComputerPlayers {
 public:
  explicit ComputerPlayers(const WaitingTable& table) : table_(table) {}

  // Moves the list of them out of the room's records, where everybody could see who is a computer player.
  void Take();
  // Chooses the one who takes the next free seat; none when all of them are at the table already.
  std::optional<models::RoomOnlinePlayer> Next() const;
  void Keep(Keeper& keeper);

 private:
  const WaitingTable& table_;
  models::List<models::RoomOnlinePlayer> players_;
};

}  // namespace veloria::server
