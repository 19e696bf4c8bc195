#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::players {

// Prepares the cities, which players build from their souvenirs. Each player can have as many as the configuration has
// slots for.
void PrepareCities(Core& core);

// Finds the database row of a player's city; refuses when there is no such city.
Json CityRow(Core& core, std::int64_t city);
// The ids of a player's cities, in the order of their slots.
Json CityIds(Core& core, const std::string& owner);

// What a player can change about a city, as texts in the form that the game uses.
struct CityLook {
  std::string name = {};  // the city's name, which may have letters, digits, "_" and "-"
  Json settings = {};     // the city's background, its song, and whether visitors may write comments
  Json map = {};          // the souvenirs on the city's lawn, and where they stand
};
// Builds an empty city in the next slot and returns its id.
std::int64_t FoundCity(Core& core, const std::string& owner, const std::string& name, int background);
// Changes the parts of a city that are given. Refuses souvenirs that the owner doesn't have.
void ChangeCity(Core& core, const Json& city, const CityLook& look);

// Likes another player's city, or takes the like back; true when it is liked now.
bool LikeCity(Core& core, const Json& city, const std::string& player);
// Counts a view of another player's city and remembers who has come.
void VisitCity(Core& core, const Json& city, const std::string& visitor);

// A city as `viewer` may see it, in the form that the game reads; `city` is null when the owner has none.
Json ShowCity(Core& core, const std::string& owner, const Json& city, const std::string& viewer);

bool HasCity(Core& core, const std::string& owner);
// The likes and views of all cities of a player.
Json CityTotals(Core& core, const std::string& owner);

}  // namespace veloria::server::players
