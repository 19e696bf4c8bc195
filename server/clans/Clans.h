#pragma once

#include <string>

#include "models/clans/ClanRules.h"
#include "server/Core.h"

namespace veloria::server::clans {

// The rules by which clans live.
inline const ClanRules& Rules(const Core& core) { return core.configuration.Clans(); }

// Creates the tables of clans and their members. When a creator goes, or deletes his account, an admin takes his place,
// else the greatest giver; a clan without members ends.
void Prepare(Core& core);

// A clan's row, or a refusal when there is none.
Json Row(Core& core, const std::string& clan);
Json StoneRow(Core& core, const std::string& clan, DonateGoal kind);
bool IsRunning(Core& core, const std::string& clan, DonateGoal kind);

// The place that somebody has in a clan.
struct Member {
  std::string clan;  // empty: in none
  bool isCreator = false;
  bool isAdmin = false;
  bool isDueller = false;

  bool MayDuel() const { return isCreator || isDueller; }
  bool Leads() const { return isCreator || isAdmin; }
};
Member Of(Core& core, const std::string& player);
// A player who belongs to no clan gets a refusal, and so does one who names a clan other than his own.
Member Require(Core& core, const std::string& player, const std::string& named = {});
// In the order in which they joined.
std::vector<std::string> MembersOf(Core& core, const std::string& clan);
int CountMembers(Core& core, const std::string& clan);
bool HasPlace(Core& core, const std::string& clan);
// Somebody whose account is closed stays a member, but leads no clan in which there are others.
void PassOnLead(Core& core, const std::string& player);

// --- As the game reads them ---
// One clan with its members and stones; null when there is none.
Json Describe(Core& core, const std::string& clan);
// The first clans by their rank, and that of the player.
Json List(Core& core, const std::string& player);

// How many duels a clan may still play today.
int DuelsLeft(Core& core, const Json& clan);

// The chat channel "7-chat" and the voice channel "7-voice" belong to a clan, whose members and the moderators use
// them; its creator and admins keep order there. All other channels are free.
bool MayUse(Core& core, const std::string& player, const std::string& channel);
bool KeepsOrder(Core& core, const std::string& player, const std::string& channel);

}  // namespace veloria::server::clans
