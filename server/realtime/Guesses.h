#pragma once

#include <map>
#include <string>

#include "server/Core.h"

// What spectators have paid for guesses about games that are still running. Rooms end with the services, and then
// nobody knows any more who would have won.
namespace veloria::server::guesses {

// Creates the table of guesses, and gives spectators back what they have paid at tables whose games were cut off when
// the services ended.
void Prepare(Core& core);

void Note(Core& core, const std::string& room, const std::string& player, int tickets);
// Called when a game is over: puts the tickets that spectators have won into their inboxes.
void Settle(Core& core, const std::string& room, const std::map<std::string, int>& prizes);

}  // namespace veloria::server::guesses
