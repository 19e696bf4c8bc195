#pragma once

#include <string>

#include "server/Core.h"

// These functions know which player has invited which other one, and the rewards for that: a ladder on which each
// invited friend is a step.
namespace veloria::server::players {

void PrepareInvitations(Core& core);

// Remembers a name by which a player can be found in public links; it stays the player's, also when their account moves
// to another device.
void NameInLinks(Core& core, const std::string& name, const std::string& player);
// Finds the player who has this name in public links; empty when nobody has it.
std::string OfLink(Core& core, const std::string& name);
// Gives the names that an account has in public links to the account that its device gets instead.
void MoveLinks(Core& core, const std::string& from, const std::string& to);

// Lists the rewards for invited friends, in the form that the game reads. For a reward that is earned, it names the
// gift code.
Json Ladder(Core& core, const std::string& player);

// Counts an invited friend who has reached the needed level, for the player by whose link they came; each friend counts
// once.
void CountFriend(Core& core, const std::string& player, const std::string& link);

}  // namespace veloria::server::players
