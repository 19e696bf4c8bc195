#pragma once

#include <map>
#include <string>

#include "server/core/Core.h"

// Remembers what spectators have paid to guess the winners of running games. Rooms end when the server stops, and then
// nobody can know any more who would have won.
namespace veloria::server::guesses {

// Creates the table of guesses, and gives spectators back what they have paid at tables whose games were cut off when
// the services ended.
void Prepare(Core& core);

void Note(Core& core, const std::string& room, const std::string& player, int tickets);
// Called when a game is over: puts the tickets that spectators have won into their inboxes, and tells the others that
// they were wrong.
void Settle(Core& core, const std::string& room, const std::map<std::string, int>& prizes);
// Called when a game has ended without a winner: gives spectators back what they have paid.
void Return(Core& core, const std::string& room);

}  // namespace veloria::server::guesses
