#pragma once

#include <string>

#include "server/Core.h"

// Who brought whom into the game, and the ladder of rewards that this brings.
namespace veloria::server::players {

void PrepareInvitations(Core& core);

// Remembers by which name in public links a player can be found; it stays his, also when his account moves.
void NameInLinks(Core& core, const std::string& name, const std::string& player);
// Whoever has this name; empty for nobody.
std::string OfLink(Core& core, const std::string& name);
// The names of a device go with the account that moves there.
void MoveLinks(Core& core, const std::string& from, const std::string& to);

// The steps as the game reads them. One that is earned has its reward waiting under a gift code.
Json Ladder(Core& core, const std::string& player);

// The friend has come far enough to count for the one whose link he came by: once, whoever it was.
void CountFriend(Core& core, const std::string& player, const std::string& link);

}  // namespace veloria::server::players
