#pragma once

#include <string>

#include "server/Core.h"

// These functions know which player has invited which other one to the game, and the rewards for that: each further
// invited friend brings the next reward in a list.
namespace veloria::server::players {

void PrepareInvitations(Core& core);

// Stores a name by which a player can be found in public links. It keeps naming this player when their account moves to
// another device.
void NameInLinks(Core& core, const std::string& name, const std::string& player);
// Finds the player who has this name in public links; empty when nobody has it.
std::string OfLink(Core& core, const std::string& name);
// Passes the public link names of a device's old account on to the device's new account.
void MoveLinks(Core& core, const std::string& from, const std::string& to);

// Lists the rewards for invited friends, in the form that the game reads. For a reward that is earned, it names the
// gift code.
Json Ladder(Core& core, const std::string& player);

// Counts an invited friend who has reached the needed level, for the player by whose link they came; each friend counts
// once.
void CountFriend(Core& core, const std::string& player, const std::string& link);

}  // namespace veloria::server::players
