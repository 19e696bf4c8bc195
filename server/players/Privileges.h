#pragma once

#include <string>

#include "server/core/Core.h"

namespace veloria::server::players {

// The VIP tiers and badges that a player can hold for a number of days. The game knows them by the same numbers.
enum class VipTier { Plus = 1, Plain };
enum class Badge { None, Blue, Gold, Green };

void PreparePrivileges(Core& core);

// A privilege that expires, with the number of days that are left; a day that has begun counts as a whole one.
template <typename Kind>
struct Expiring {
  Kind kind{};
  int days = 0;
};

// The VIP tier of a player, with the days that are left. Players without VIP get the tier VIP+ with 0 days, since the
// game removes the signs of VIP only when a tier is named.
Expiring<VipTier> VipOf(Core& core, const std::string& player);
// Adds days of a VIP tier. While a player has VIP+, their days of plain VIP are kept for later.
void GrantVip(Core& core, const std::string& player, VipTier tier, int days);
// Ends both VIP tiers of a player.
void EndVip(Core& core, const std::string& player);

Expiring<Badge> BadgeOf(Core& core, const std::string& player);
// Adds days of the green badge. A player with a better badge gets the days added to that one instead.
void GrantBadge(Core& core, const std::string& player, int days);
// Gives a player any badge for some days, even one that players can't get by themselves.
void AwardBadge(Core& core, const std::string& player, Badge badge, int days);

// How many days are left on which a player can see who has visited their profile.
int VisitorDaysOf(Core& core, const std::string& player);
void GrantVisitorDays(Core& core, const std::string& player, int days);

// Writes the VIP tier and badge that a player really holds into their public profile, whatever the player's device
// claims.
void ShowPrivileges(Core& core, const std::string& player, Json& exposed);

}  // namespace veloria::server::players
