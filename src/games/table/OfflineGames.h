#pragma once

#include <string>

#include "models/room/Types.h"

namespace veloria {

class Object;
class OfflineTable;

// The list of all games that can be played offline. Each game adds itself to the list with the template file of its
// table, like this:
//
//   VELORIA_AT_START { OfflineGames::Register(models::MapType::Shelem, "tables/shelem"); }
class OfflineGames {
 public:
  static void Register(models::MapType type, std::string tableTemplate);
  static bool Has(models::MapType type);
  // Finds the table for a game among the children of `parent`. If the table doesn't exist yet, it is created there.
  static OfflineTable& TableOf(models::MapType type, Object& parent);
};

}  // namespace veloria
