#pragma once

#include <string>

#include "server/core/Core.h"

namespace veloria::server::players {

// Prepares the cities, which players build from their souvenirs. The configuration says how many cities a player can
// have.
void PrepareCities(Core& core);

// Finds the database row of a player's city; refuses the request when there is no such city.
Json CityRow(Core& core, std::int64_t city);
// The ids of a player's cities, in the order in which they were built.
Json CityIds(Core& core, const std::string& owner);

// The parts of a city that a player can change. Empty parts stay as they are.
struct CityLook {
  std::string name = {};  // the city's name, which may have letters, digits, "_" and "-"
  Json settings = {};     // the city's background, its song, and whether visitors may write comments
  Json map = {};          // the souvenirs on the city's lawn, and where they stand
};
// Builds an empty city for the player, if they may have another one, and returns its id.
std::int64_t FoundCity(Core& core, const std::string& owner, const std::string& name, int background);
// Changes those parts of a city that `look` contains. Refuses souvenirs that the city's owner doesn't have.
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
