#pragma once

#include <string>

#include "server/core/Core.h"

// These functions remember which player has invited which other one to the game, and reward them for it: each further
// invited friend brings the next reward in a list.
namespace veloria::server::players {

void PrepareInvitations(Core& core);

// Gives a player a name for public links, such as invitations. It stays theirs when their account moves to another
// device.
void NameInLinks(Core& core, const std::string& name, const std::string& player);
// Finds the player who has this name in public links; empty when nobody has it.
std::string OfLink(Core& core, const std::string& name);
// Finds the last name that a player has got for public links; empty when they have none.
std::string LinkNameOf(Core& core, const std::string& player);
// Makes public links to the account `from` lead to the account `to`, after a device has changed from one to the other.
void MoveLinks(Core& core, const std::string& from, const std::string& to);

// Lists the rewards for inviting friends to the game, in the form that the game reads, with the gift codes of those
// that the player has already earned.
Json InvitationRewards(Core& core, const std::string& player);

// Counts an invited friend who has reached the needed level, for the player by whose link they came; each friend counts
// once.
void CountFriend(Core& core, const std::string& player, const std::string& link);

}  // namespace veloria::server::players
