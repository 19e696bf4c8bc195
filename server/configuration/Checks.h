#pragma once

#include <set>
#include <string>

#include "base/Json.h"

namespace veloria::configuration {

// Checks a record of the configuration. Throws Error that names the record's first mistake, such as a setting that is
// missing or can't be read.
void CheckRecord(const std::string& name, const Json& record);

// Checks the start-up table: it must have every key that the game reads, as text, and numbers where the game needs
// numbers.
void CheckStartup(const Json& table);

// Checks the settings without which the game's first screens can't be shown.
void CheckApplication(const Json& application);

// Checks the packs that a shop sells. Each needs an id that isn't among `ids` yet, a price, a currency and contents.
// Players can buy tickets for coins and coins for tickets, so nobody may gain by changing them back and forth; only
// shops that sell each pack `once` may be cheaper.
void CheckShop(const Json& shop, std::set<std::string>& ids);
// Checks that the game can show every pack of the shop. Whether it can depends on the pack's id.
void CheckIds(const Json& shop);
// Checks the welcome offer, which may contain only certain items, and not a single avatar together with a pair of
// avatars.
void CheckWelcomeOffer(const Json& shop);

// Checks a weekly challenge. Its goals must be actions that the game counts, or games won on one of the maps that
// `maps` names. A mistake couldn't be corrected before Monday, since each week keeps the challenge with which it has
// begun.
void CheckChallenge(const Json& challenge, const std::set<std::string>& maps);

// Each of these functions checks one configuration file: the file must have everything that is read from it, and only
// rewards that the game can give.
void CheckOffers(const Json& file);
void CheckLeaderboards(const Json& boards);
void CheckRefusedWords(const Json& file);
void CheckGifts(const Json& file);
void CheckClans(const Json& file);
void CheckReferral(const Json& ladder);
void CheckCinema(const Json& feed);
void CheckResidents(const Json& town);
// Checks the cities of the residents; `people` is the number of these players.
void CheckCities(const Json& file, std::size_t people);

}  // namespace veloria::configuration
