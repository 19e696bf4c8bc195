#pragma once

#include <functional>
#include <string>

#include "models/room/Types.h"

namespace veloria {

class Object;
class OfflineTable;
struct MapInfo;

// The list of all games that can be played offline. Each game adds itself to the list with the template file of its
// table, like this:
//
//   VELORIA_AT_START { OfflineGames::Register(models::MapType::Shelem, "tables/shelem"); }
class OfflineGames {
 public:
  // `prepare` may draw ahead what only this game's table shows.
  static void Register(models::MapType type, std::string tableTemplate,
                       std::function<void(const MapInfo&)> prepare = {});
  static bool Has(models::MapType type);
  // Finds the table for a game among the children of `parent`. If the table doesn't exist yet, it is created there.
  static OfflineTable& TableOf(models::MapType type, Object& parent);
  // Must be called when the player looks at a map or waits for a game there, so that its table opens as a whole.
  static void Prepare(const MapInfo& map);
};

}  // namespace veloria
