#pragma once

#include "server/Services.h"
#include "server/players/Players.h"

namespace veloria::server {

// A token with which this player can use rooms, chat and voices. If there is no player with this id, one is created.
inline std::string LinkTokenOf(Services& services, const std::string& player) {
  Core& core = services.Shared();
  core.database.Query("INSERT OR IGNORE INTO players (id, invite_code, registered_at) VALUES (?1, ?1, 0)", {player});
  return players::NewLinkToken(core, player);
}

}  // namespace veloria::server
