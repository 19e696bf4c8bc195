#pragma once

#include <string>

#include "models/clans/ClanRules.h"
#include "server/core/Core.h"

namespace veloria::server::clans {

// The rules for all clans, from the configuration.
inline const ClanRules& Rules(const Core& core) { return core.configuration.Clans(); }

// Creates the database tables of clans and their members. When a clan's creator leaves or deletes their account, an
// admin takes their place, or else the member who has given the most tickets. A clan without members is deleted.
void Prepare(Core& core);

// Reads a clan's row from the database; refuses the request when there is no such clan.
Json Row(Core& core, const std::string& clan);
Json StoneRow(Core& core, const std::string& clan, DonateGoal kind);
bool IsRunning(Core& core, const std::string& clan, DonateGoal kind);

// A player's membership in a clan.
struct Member {
  std::string clan;  // the id of the player's clan; empty for a player without one
  bool isCreator = false;
  bool isAdmin = false;
  bool isDueller = false;

  bool MayDuel() const { return isCreator || isDueller; }
  bool Leads() const { return isCreator || isAdmin; }
};
Member Of(Core& core, const std::string& player);
// Returns a player's membership in their clan. Refuses the request if the player has no clan, or if it names another
// clan than theirs.
Member Require(Core& core, const std::string& player, const std::string& named = {});
// The ids of a clan's members, in the order in which they joined.
std::vector<std::string> MembersOf(Core& core, const std::string& clan);
int CountMembers(Core& core, const std::string& clan);
bool HasPlace(Core& core, const std::string& clan);
// Gives a clan a new leader when the account of the present one is closed. The former leader stays a member, and keeps
// the lead only if nobody else is in the clan.
void ReplaceLeader(Core& core, const std::string& player);

// --- In the form that the game reads ---
// Describes a clan with its members and its stones, bonuses that the clan can buy; null when there is no such clan.
Json Describe(Core& core, const std::string& clan);
// Lists the best clans by their rank, and the player's own clan.
Json List(Core& core, const std::string& player);

// How many duels a clan may still play today.
int DuelsLeft(Core& core, const Json& clan);

// Returns the id of the clan to which a chat or voice channel belongs; empty when it belongs to no clan.
std::string ClanOf(const std::string& channel);
// Whether a player may use a chat or voice channel. "7-chat" and "7-voice" belong to the clan with the id 7: its
// members and the moderators use them, and its creator and admins keep order there. Everybody may use the channels that
// belong to no clan.
bool MayUse(Core& core, const std::string& player, const std::string& channel);
bool MayModerate(Core& core, const std::string& player, const std::string& channel);

}  // namespace veloria::server::clans
