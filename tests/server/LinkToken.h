#pragma once

#include "server/Services.h"
#include "server/players/Players.h"

namespace veloria::server {

// Makes a login token with which this player can connect to the servers for rooms, chat and voices. If there is no
// player with this id yet, one is created.
inline std::string LinkTokenOf(Services& services, const std::string& player) {
  Core& core = services.Shared();
  core.database.Query("INSERT OR IGNORE INTO players (id, invite_code, registered_at) VALUES (?1, ?1, 0)", {player});
  return players::NewLinkToken(core, player);
}

}  // namespace veloria::server
