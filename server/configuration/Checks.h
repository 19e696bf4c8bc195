#pragma once

#include <set>
#include <string>

#include "base/Json.h"

namespace veloria::configuration {

// Throws Error with the place of the first fault: a member of the wrong kind, a missing or unreadable setting.
void CheckRecord(const std::string& name, const Json& record);

// The start-up table must hold every key that the game reads, as text, and numbers where the game needs numbers.
void CheckStartup(const Json& table);

// The settings that the game's first screens cannot do without.
void CheckApplication(const Json& application);

// Every pack must have an id that isn't among `ids` yet, a price, a currency and what it brings. Coins and tickets are
// sold for each other: whoever buys the one for the other and back must not gain. A shop that sells each pack `once`
// may be cheaper.
void CheckShop(const Json& shop, std::set<std::string>& ids);
// What these sell has its place in the game by its id.
void CheckIds(const Json& shop);
// That offer gives only some things, and a pack's pair of avatars instead of a single one.
void CheckWelcomeOffer(const Json& shop);

// A challenge's goals must be deeds that the game counts, or games won on one of these maps. What a week has begun with
// stays till Monday, so no mistake may slip through.
void CheckChallenge(const Json& challenge, const std::set<std::string>& maps);

// Each of the other files must have all that is read from it, and rewards that can be given.
void CheckOffers(const Json& file);
void CheckLeaderboards(const Json& boards);
void CheckRefusedWords(const Json& file);
void CheckGifts(const Json& file);
void CheckClans(const Json& file);
void CheckReferral(const Json& ladder);
void CheckCinema(const Json& feed);
void CheckResidents(const Json& town);
// By so many people.
void CheckCities(const Json& file, std::size_t people);

}  // namespace veloria::configuration
