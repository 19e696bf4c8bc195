#pragma once

#include <string>

#include "server/Core.h"

// Which player has invited which other one, and the ladder of rewards for that.
namespace veloria::server::players {

void PrepareInvitations(Core& core);

// Remembers a name by which a player can be found in public links; it stays the player's, also when their account moves
// to another device.
void NameInLinks(Core& core, const std::string& name, const std::string& player);
// The player with this name; empty when nobody has it.
std::string OfLink(Core& core, const std::string& name);
// Passes the names of a device on to the account that moves there.
void MoveLinks(Core& core, const std::string& from, const std::string& to);

// The steps of the ladder, in the form that the game reads. For a step that is earned, the reward waits under a gift
// code.
Json Ladder(Core& core, const std::string& player);

// Counts a friend who has come far enough, for the player by whose link they came; each friend counts once.
void CountFriend(Core& core, const std::string& player, const std::string& link);

}  // namespace veloria::server::players
