#pragma once

#include <map>
#include <string>

#include "server/core/Core.h"

// Remembers the guesses of spectators who will win a running game, and what they have paid for them. When a table is
// lost with the server, nobody can know any more who would have won.
namespace veloria::server::guesses {

void Prepare(Core& core);
// Called when the services have started: gives spectators back what they have paid at tables that don't go on.
void ReturnCut(Core& core);

void Note(Core& core, const std::string& room, const std::string& player, int tickets);
// Called when a game is over: puts the tickets that spectators have won into their inboxes, and tells the others that
// they were wrong.
void Settle(Core& core, const std::string& room, const std::map<std::string, int>& prizes);
// Called when a game has ended without a winner: gives spectators back what they have paid.
void Return(Core& core, const std::string& room);

}  // namespace veloria::server::guesses
