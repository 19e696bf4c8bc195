#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"

namespace veloria::configuration {

// Where a reward stands decides what it may be, and how its amount is written: a pack of the shop has "2_1.5" for two
// hours of a booster, all others "2-1.5", and what is drawn may have a range such as "4-7", whose last one is left out
// or not.
enum class Place { Map, Gift, Pack, Draw };

// Whether a text is a number as the game reads amounts: without commas, fractions or a minus.
bool IsAmount(const std::string& text);

// Whether the services run such a booster of a tournament's points.
bool IsBooster(double hours, double factor);

// The one check of all that rewards and prizes say. Throws Error unless the game can give so much of it; of what is
// owned, such as an avatar, the amount is its number, which the game or a content pack must have.
void ExpectAmount(std::string_view name, const Json& amount, Place place = Place::Map);

// What a pack of the shop is there for, such as "coin": the game counts the first of its rewards as that. Empty for
// those that hold several things.
std::string SoldBy(const std::string& pack);
// Whether the game has a place for a pack of this id, but for the money jar's and boosters.
bool IsShown(const std::string& pack);

// What the folder `packs/` has for each content pack.
const std::vector<Json>& PackSources();
// The source of the pack that is loaded from this address; null when there is none.
const Json* FindPack(const std::string& url, const std::vector<Json>& packs = PackSources());

// The avatars that no shop sells: the game's own, and those in the packs that the steps of "asset_bundles" offer.
std::vector<int> UniqueAvatars(const Json::List& offered, const std::vector<Json>& packs = PackSources());

// Puts those souvenirs of a pack into the catalogue's record that nobody else has a price for.
void AddPackSouvenirs(Json& record, const Json& pack);

}  // namespace veloria::configuration
