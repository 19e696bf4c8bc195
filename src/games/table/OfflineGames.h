#pragma once

#include <string>

#include "models/room/Types.h"

namespace veloria {

class Object;
class OfflineTable;

// The games that can be played offline. A game joins by naming the template of its table, whose topmost element holds
// its TableView and its OfflineTable:
//
//   const bool isRegistered = OfflineGames::Register(models::MapType::Shelem, "tables/shelem");
class OfflineGames {
 public:
  static bool Register(models::MapType type, std::string tableTemplate);
  static bool Has(models::MapType type);
  // Finds the game's table below this object; the table is created when it is first needed.
  static OfflineTable& TableOf(models::MapType type, Object& parent);
};

}  // namespace veloria
