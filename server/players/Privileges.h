#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::players {

// What a player holds for a number of days: a VIP tier and a badge. The numbers are the game's.
enum class VipTier { Plus = 1, Plain };
enum class Badge { None, Blue, Gold, Green };

void PreparePrivileges(Core& core);

// Something that ends: the days left, begun ones counted whole.
template <typename Kind>
struct Held {
  Kind kind{};
  int days = 0;
};

// The VIP tier of a player. Whoever has none reads as VIP+ for 0 days, since the game clears its marks only for a tier.
Held<VipTier> VipOf(Core& core, const std::string& player);
// More days of the same tier are added. Plain VIP waits while there is VIP+, and then begins or goes on.
void GrantVip(Core& core, const std::string& player, VipTier tier, int days);
// Takes both tiers away.
void EndVip(Core& core, const std::string& player);

Held<Badge> BadgeOf(Core& core, const std::string& player);
// Days of the green badge. A player with a better one keeps that for so much longer.
void GrantBadge(Core& core, const std::string& player, int days);
// Gives another badge, which nobody can grant himself.
void AwardBadge(Core& core, const std::string& player, Badge badge, int days);

// The days on which a player sees who has visited his profile.
int VisitorDaysOf(Core& core, const std::string& player);
void GrantVisitorDays(Core& core, const std::string& player, int days);

// Marks the part of a player that others see with what he really holds, whatever his device says.
void ShowPrivileges(Core& core, const std::string& player, Json& exposed);

}  // namespace veloria::server::players
