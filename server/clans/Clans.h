#pragma once

#include <string>

#include "models/clans/ClanRules.h"
#include "server/Core.h"

namespace veloria::server::clans {

// The rules for all clans, from the configuration.
inline const ClanRules& Rules(const Core& core) { return core.configuration.Clans(); }

// Creates the tables of clans and their members. When a creator leaves, or deletes their account, an admin takes their
// place, or else the member who has given the most. A clan without members ends.
void Prepare(Core& core);

// The database row of a clan; refuses when there is no such clan.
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
// The player as a member of their clan. Refuses a player without a clan, and one who names another clan than their own.
Member Require(Core& core, const std::string& player, const std::string& named = {});
// The ids of a clan's members, in the order in which they joined.
std::vector<std::string> MembersOf(Core& core, const std::string& clan);
int CountMembers(Core& core, const std::string& clan);
bool HasPlace(Core& core, const std::string& clan);
// Gives clans whose leader's account is closed a new leader. The former one stays a member, and only leads a clan in
// which there is nobody else.
void PassOnLead(Core& core, const std::string& player);

// --- In the form that the game reads ---
// A clan with its members and its stones, which give bonuses; null when there is no such clan.
Json Describe(Core& core, const std::string& clan);
// Lists the best clans by their rank, and the player's own clan.
Json List(Core& core, const std::string& player);

// How many duels a clan may still play today.
int DuelsLeft(Core& core, const Json& clan);

// Whether a player may use a channel. The chat channel "7-chat" and the voice channel "7-voice" belong to a clan: its
// members and the moderators use them, and its creator and admins keep order there. All other channels are free.
bool MayUse(Core& core, const std::string& player, const std::string& channel);
bool KeepsOrder(Core& core, const std::string& player, const std::string& channel);

}  // namespace veloria::server::clans
