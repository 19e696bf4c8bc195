#pragma once

#include <string>
#include <string_view>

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

}  // namespace veloria::configuration
