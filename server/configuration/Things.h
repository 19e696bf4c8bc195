#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"

namespace veloria::configuration {

// Where a reward is used: in the shop, in a draw, or elsewhere. That decides which rewards are possible, and how their
// amounts are written: a pack of the shop has "2_1.5" for two hours of a booster, all others "2-1.5"; and a draw may
// have a range such as "4-7", whose last number may be included or not.
enum class Place { Map, Gift, Pack, Draw };

// Whether a text is a number that the game reads as an amount: without commas, fractions or a minus.
bool IsAmount(const std::string& text);

// Whether there can be a booster that multiplies a tournament's points by this factor for so many hours.
bool IsBooster(double hours, double factor);

// Checks a reward or prize; all checks use this function. Throws Error unless the game can give this amount of it. For
// things that players own, such as an avatar, the amount is the thing's id, which the game or a content pack must have.
void ExpectAmount(std::string_view name, const Json& amount, Place place = Place::Map);

// What a pack of the shop mainly sells, such as "coin", which is the first of its rewards. Empty for packs that hold
// several things.
std::string SoldBy(const std::string& pack);
// Whether the game's shop has a position for a pack with this id; packs for the piggy bank and boosters need none.
bool IsShown(const std::string& pack);

// The descriptions of all content packs, from the folder `packs/`.
const std::vector<Json>& PackSources();
// The description of the pack that is loaded from this address; null when there is none.
const Json* FindPack(const std::string& url, const std::vector<Json>& packs = PackSources());

// The avatars that no shop sells: the game's own, and those in the packs that the steps of "asset_bundles" offer.
std::vector<int> UniqueAvatars(const Json::List& offered, const std::vector<Json>& packs = PackSources());

// Adds the souvenirs of a pack to the catalogue's record, unless they have a price there already.
void AddPackSouvenirs(Json& record, const Json& pack);

}  // namespace veloria::configuration
