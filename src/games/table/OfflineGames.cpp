#include "games/table/OfflineGames.h"

#include <map>

#include "engine/scene/SceneFiles.h"
#include "games/table/OfflineTable.h"

namespace veloria {

namespace {

std::map<models::MapType, std::string>& Templates() {
  static std::map<models::MapType, std::string> templates;
  return templates;
}

}  // namespace

void OfflineGames::Register(models::MapType type, std::string tableTemplate) {
  Templates().emplace(type, std::move(tableTemplate));
}

bool OfflineGames::Has(models::MapType type) { return Templates().contains(type); }

OfflineTable& OfflineGames::TableOf(models::MapType type, Object& parent) {
  static std::map<std::string, Ref<OfflineTable>> built;
  const std::string& name = Templates().at(type);
  Ref<OfflineTable>& table = built[name];
  if (!table) table = BuildPart(name, parent).Get<OfflineTable>();
  return *table;
}

}  // namespace veloria
