#pragma once

#include <map>
#include <string>

#include "server/Core.h"

// What spectators have paid to guess who wins a game that goes on. Rooms end with the services, and then nobody hears
// any more who would have won.
namespace veloria::server::guesses {

// Gives back what was paid at tables that were cut off.
void Prepare(Core& core);

void Note(Core& core, const std::string& room, const std::string& player, int tickets);
// The game is over: brings the tickets that were won, by spectator, into their inboxes.
void Settle(Core& core, const std::string& room, const std::map<std::string, int>& prizes);

}  // namespace veloria::server::guesses
