#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"

namespace veloria::configuration {

// Where a reward is given: at a game table, in a gift, in a shop's pack or in a draw. That decides which rewards are
// possible and how amounts are written: two hours of a booster are "2_1.5" in a shop's pack and "2-1.5" elsewhere, and
// a draw may have a range such as "4-7", whose last number may be included or not.
enum class Place { Map, Gift, Pack, Draw };

// Whether a text is a whole number that the game can read as an amount: digits only, and not too many.
bool IsAmount(const std::string& text);

// Whether there can be a booster that multiplies a player's points in a tournament by `factor` for so many hours.
bool IsBooster(double hours, double factor);

// Checks a reward or prize; all checks use this function. Throws Error unless the game can give this amount of it. For
// things that players own, such as an avatar, the amount is the thing's id, which the game or a content pack must have.
void ExpectAmount(std::string_view name, const Json& amount, Place place = Place::Map);

// Returns what a shop's pack mainly sells, such as "coin", by the pack's id. Empty for packs that hold several things.
std::string SoldBy(const std::string& pack);
// Whether the game can show a pack with this id in its shop, where each pack has a fixed place. Packs for the piggy
// bank and boosters need no such place.
bool IsShown(const std::string& pack);

// The descriptions of all content packs, from the folder `packs/`.
const std::vector<Json>& PackSources();
// The description of the pack that is loaded from this address; null when there is none.
const Json* FindPack(const std::string& url, const std::vector<Json>& packs = PackSources());

// The avatars that no shop sells: those that come with the game, and those in the content packs that the configuration
// record "asset_bundles" offers.
std::vector<int> UniqueAvatars(const Json::List& offered, const std::vector<Json>& packs = PackSources());

// Adds the souvenirs of a content pack to the catalogue of souvenirs, unless they already have a price there.
void AddPackSouvenirs(Json& record, const Json& pack);

}  // namespace veloria::configuration
