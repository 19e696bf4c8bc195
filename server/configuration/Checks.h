#pragma once

#include <string>

#include "base/Json.h"

namespace veloria::configuration {

// Throws Error with the place of the first fault: a member of the wrong kind, a missing or unreadable setting.
void CheckRecord(const std::string& name, const Json& record);

// The start-up table must hold every key that the game reads, as text, and numbers where the game needs numbers.
void CheckStartup(const Json& table);

// The settings that the game's first screens cannot do without.
void CheckApplication(const Json& application);

// Every pack must have an id of its own, a price and a currency. Coins and tickets are sold for each other: whoever
// buys the one for the other and back must not gain. A shop that sells each pack `once` may be cheaper.
void CheckShops(const Json& shops);

// Each of the other files must have all that is read from it, and rewards that can be given.
void CheckOffers(const Json& file);
void CheckLeaderboards(const Json& boards);
void CheckRefusedWords(const Json& file);
void CheckGifts(const Json& file);
void CheckReferral(const Json& ladder);
void CheckCinema(const Json& feed);
void CheckCities(const Json& file);
void CheckResidents(const Json& town);

}  // namespace veloria::configuration
