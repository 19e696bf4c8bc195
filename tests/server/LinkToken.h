#pragma once

#include "server/Services.h"
#include "server/players/Players.h"

namespace veloria::server {

// Opens rooms, chat and voices to a player with this id, who joins now when there is none.
inline std::string LinkTokenOf(Services& services, const std::string& player) {
  Core& core = services.Shared();
  core.database.Query("INSERT OR IGNORE INTO players (id, invite_code, registered_at) VALUES (?1, ?1, 0)", {player});
  return players::NewLinkToken(core, player);
}

}  // namespace veloria::server
