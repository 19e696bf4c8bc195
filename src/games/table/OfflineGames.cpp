/*
 * Keeps a registry from map type to table template and preparation function, and builds a table
 * only when it is first asked for.
 */
#include "games/table/OfflineGames.h"

#include <map>

#include "engine/scene/SceneFiles.h"
#include "games/maps/MapInfo.h"
#include "games/table/OfflineTable.h"

namespace veloria {

namespace {

struct Game {
  std::string tableTemplate;
  std::function<void(const MapInfo&)> prepare;
};

std::map<models::MapType, Game>& Games() {
  // A static inside the function is created at the first call, so games can register at program
  // start in whatever order their files are initialised.
  static std::map<models::MapType, Game> games;
  return games;
}

}  // namespace

void OfflineGames::Register(models::MapType type, std::string tableTemplate,
                            std::function<void(const MapInfo&)> prepare) {
  // If a type is registered twice, the first entry stays.
  Games().emplace(type, Game{std::move(tableTemplate), std::move(prepare)});
}

bool OfflineGames::Has(models::MapType type) { return Games().contains(type); }

void OfflineGames::Prepare(const MapInfo& map) {
  const auto game = Games().find(map.mapType);
  if (game != Games().end() && game->second.prepare) game->second.prepare(map);
}

OfflineTable& OfflineGames::TableOf(models::MapType type, Object& parent) {
  static std::map<std::string, Ref<OfflineTable>> built;
  // Throws std::out_of_range for a type that isn't registered. Games with the same template name
  // share one table.
  const std::string& name = Games().at(type).tableTemplate;
  Ref<OfflineTable>& table = built[name];
  if (!table) table = BuildPart(name, parent).Get<OfflineTable>();
  return *table;
}

}  // namespace veloria
