/*
 * Builds the lists of games and maps from configuration records and answers questions about them.
 * `Read` takes the server's records, or the shipped ones while the server has sent none, fills the
 * offline lists first and then hands the same records to `ReadOnline`. Small functions turn one
 * step of a record into one entry, and `ReadSteps` keeps a broken step from stopping its
 * neighbours. The lists are static and are emptied before they are refilled, so the lookups depend
 * on `Read` having run.
 */
#include "games/maps/MapCatalogue.h"

#include "base/Error.h"
#include "base/FindBy.h"
#include "base/Log.h"
#include "base/SameText.h"
#include "games/maps/ReadOnlineMap.h"
#include "games/maps/ServerUtil.h"
#include "games/maps/StepReader.h"
#include "server/configuration/Configuration.h"
#include "server/configuration/Records.h"
#include "services/settings/GameSettings.h"

namespace veloria {

namespace {

using Step = Challenge::Step;

// Reads the picture of a game, which can have an English and a Persian version. If there is only one version, it is
// used for both languages; if there is none, the picture `missing` is used.
void ReadIcons(const StepReader& reader, const char* prefix, const char* missing, Picture& en, Picture& fa) {
  // `ReadOnlineCategory` passes pictures that `ReadCategory` has already filled. Without this
  // reset, one of those could survive where the lobby has no picture of its own.
  en = fa = {};
  reader.Read("map_icon", en, prefix, missing);
  reader.Read("map_icon_fa", fa, prefix, missing);
  // The English picture is settled first, from the Persian one or from `missing`, so that the next
  // line can rely on it.
  if (!en) en = fa ? fa : Picture::Named(missing);
  if (!fa) fa = en;
}

CategoryModel ReadCategory(const Step& step) {
  const StepReader reader(step);
  CategoryModel category;
  category.id = reader.Id();
  reader.Read("active", category.isActive);
  reader.Read("enable", category.isEnable);
  reader.Read("coming_soon", category.isComingSoon);
  reader.Read("under_maintained", category.underMaintained);
  reader.Read("category_type", category.categoryType);
  category.name = reader.Name();
  ReadIcons(reader, "icons/game-", "missing/category-icon", category.iconEn, category.iconFa);
  reader.Read("map_particle", category.particle);
  reader.Read("map_color", category.color);
  // This must come after the switches have been read, because it overrides them. The entry stays
  // in the list, but closed and hidden.
  if (!reader.IsForThisVersion()) category.isActive = category.isEnable = false;
  return category;
}

void ReadMap(const Step& step, OfflineGameModeInfo& map) {
  const StepReader reader(step);
  reader.Read(map);
  if (map.vipm) map.vip = true;
  reader.ReadDescription(map.description);
  reader.ReadReward("coin", map.reward);
  reader.Read("randomDef", map.randomDef);
  reader.Read("randomAi", map.randomAi);
  reader.Read("chanceToDef", map.chanceToDef);
  reader.Read("map_color", map.bgColor);
}

CategoryModel ReadOnlineCategory(const Step& step) {
  const StepReader reader(step);
  CategoryModel category = ReadCategory(step);
  // The exception leaves before the category is added to a list, so `ReadSteps` logs it and goes
  // on with the next entry.
  if (!IsKnownGame(category.categoryType)) throw Error("its game is unknown");
  ReadIcons(reader, "lobby/game-", "missing/category-icon", category.iconEn, category.iconFa);
  category.emptyTable = Picture::Named("lobby/table-empty-hokm");
  // The same key as for the icon is read again with another prefix, so one configured name selects
  // both the game's icon and its table picture.
  reader.Read("map_icon", category.emptyTable, "lobby/table-empty-", "lobby/table-empty-hokm");
  reader.Read("server_id", category.serverId);
  // Finds the server for a game. If the game has several servers, the configuration names the one to be used now.
  std::string currentServer;
  reader.Read("current_server", currentServer);
  // The value just read is itself a key: if `current_server` says "b", the entry "b" holds the id,
  // which then replaces the one from `server_id`.
  if (!currentServer.empty()) reader.Read(currentServer, category.serverId);
  reader.Read("hot", category.isHot);
  if (category.isHot) {
    ReadIcons(reader, "lobby/hot-", "missing/category-icon-hot", category.hotIconEn, category.hotIconFa);
  }
  return category;
}

// Reads the entries of a configuration record. A mistake in one entry is logged and doesn't affect the others.
void ReadSteps(const Challenge& record, const std::function<void(const Step&)>& read) {
  for (const Step& step : record.steps) log::Guard(record.name + " [" + step.name + "]", [&] { read(step); });
}

// The configuration of games and maps that is part of the installed game, used until the server has sent a newer one.
const std::vector<Challenge>& ShippedRecords() {
  static const std::vector<Challenge> records =
      Challenge::ReadList(configuration::ReadRecords(configuration::Folder() / "game_data"));
  return records;
}

// The installed game's maps to play at home. These are always needed, and its other records only until a server has
// sent newer ones.
const std::vector<Challenge>& ShippedMaps() {
  static const std::vector<Challenge> maps = Challenge::ReadList(
      Json::List{configuration::ReadRecord(configuration::Folder() / "game_data/offline_maps_data")});
  return maps;
}

}  // namespace

void MapCatalogue::Read() {
  offlineGameModeInfo.clear();
  offlineCategories.clear();
  const std::vector<Challenge>& served = GameSettings::GameData();
  const std::vector<Challenge>& records = served.empty() ? ShippedRecords() : served;
  log::Guard("GameInit Error", [&] {
    // The shipped maps must be read first: `ReadMaps` creates maps only while the list is empty,
    // and a later record can only change, reorder or drop them.
    ReadMaps(ShippedMaps());
    if (const Challenge* categories = Challenge::Find(records, "offline_maps_categories")) {
      for (const Step& step : categories->steps) offlineCategories.push_back(ReadCategory(step));
    } else {
      log::Info("offline_maps_categories Key Not Found In Events");
    }
    // Comparing the addresses tells whether the records came from the server. The shipped ones
    // need no second pass, as their maps have just been read.
    if (&records == &served) ReadMaps(served);
  });
  // A setting from the server can open or close each offline game map for all players.
  for (std::size_t i = 0; i < offlineGameModeInfo.size(); ++i) {
    int& active = offlineGameModeInfo[i]->active;
    // The number in the setting's name is the map's position in the final list, so this has to
    // follow both calls of `ReadMaps`. The result is stored as 1 or 0; a value such as 2 closes
    // the map.
    active = GameSettings::Setting("offline_active" + std::to_string(i), active) == 1;
  }
  ReadOnline(records);
}

void MapCatalogue::ReadOnline(const std::vector<Challenge>& records) {
  const auto find = [&](const char* name) {
    const Challenge* const record = Challenge::Find(records, name);
    if (!record) log::Error(std::string(name) + " Key Not Found In Events");
    return record;
  };
  onlineCategories.clear();
  onlineGameModeInfo.clear();
  intentGameInfos.clear();
  if (const Challenge* const categories = find("online_maps_categories")) {
    ReadSteps(*categories, [](const Step& step) { onlineCategories.push_back(ReadOnlineCategory(step)); });
    if (const Challenge* const games = find("categories_intent")) {
      ReadSteps(*games, [](const Step& step) { intentGameInfos.push_back(ReadIntentGame(step)); });
    }
  }
  if (const Challenge* const maps = find("online_maps_data_v2")) {
    ReadSteps(*maps, [&](const Step& step) {
      auto map = std::make_shared<OnlineGameModeInfo>(ReadOnlineMap(step, records));
      // The index is taken only after the map has been read without an error, so a skipped entry
      // leaves no gap and the index matches the position in the list.
      map->index = static_cast<int>(onlineGameModeInfo.size());
      onlineGameModeInfo.push_back(std::move(map));
    });
  }
  ServerUtil::CheckVelorNetRoom();
}

std::vector<CategoryModel> MapCatalogue::ReadSwitches(const Challenge& record) {
  std::vector<CategoryModel> categories;
  ReadSteps(record, [&](const Step& step) { categories.push_back(ReadCategory(step)); });
  return categories;
}

OnlineMapRecord MapCatalogue::FindOnlineMap(std::string_view idOrName) {
  const auto found = std::ranges::find_if(onlineGameModeInfo, [&](const OnlineMapRecord& map) {
    return map->isEnable && (map->id == idOrName || map->name.fa == idOrName);
  });
  return found == onlineGameModeInfo.end() ? nullptr : *found;
}

OnlineMapRecord MapCatalogue::CheapestFor(MapType game, int level, int people) {
  OnlineMapRecord cheapest;
  // Pairs compare their first part first, and false sorts before true. A map for 500 coins
  // therefore counts as cheaper than one for 10 tickets; the fee decides only between maps with
  // the same currency.
  const auto price = [](const OnlineGameModeInfo& map) { return std::pair(!map.coinFee, map.LeastFee()); };
  for (const OnlineMapRecord& map : onlineGameModeInfo) {
    const bool isOpen =
        map->isEnable && map->active == 1 && !map->isCustom && !map->isPrivate && !map->vip && !map->vipm;
    // At tables for two the server chooses the opponents.
    const bool fits =
        map->mapType == game && map->playersCount > 2 && map->playersCount >= people && map->lvlNeed <= level;
    // Since the comparison is strict, the earlier map in the list wins when prices are equal.
    if (isOpen && fits && (!cheapest || price(*map) < price(*cheapest))) cheapest = map;
  }
  return cheapest;
}

Words MapCatalogue::OpensAt(int level) {
  // The level must match exactly: a map that needs level 5 is found for level 5, but not for level
  // 6, at which it is already open.
  const auto opens = [level](const auto& map) { return map->isEnable && map->active == 1 && map->lvlNeed == level; };
  const auto home = std::ranges::find_if(offlineGameModeInfo, opens);
  if (home != offlineGameModeInfo.end()) return (*home)->name;
  if (!GameSettings::IsOnlineOpen()) return {};
  const auto online = std::ranges::find_if(
      onlineGameModeInfo, [&](const auto& map) { return opens(map) && map->mapType != MapType::ClanWars; });
  return online == onlineGameModeInfo.end() ? Words() : (*online)->name;
}

const Words& MapCatalogue::TableName(const OnlineGameModeInfo& map) {
  // A custom map whose game has no category in the lobby falls back to its own name.
  const CategoryModel* const game =
      map.isCustom ? FindBy(onlineCategories, &CategoryModel::categoryType, map.mapType) : nullptr;
  return game ? game->name : map.name;
}

void MapCatalogue::ReadMaps(const std::vector<Challenge>& records) {
  const Challenge* record = Challenge::Find(records, "offline_maps_data");
  if (!record) {
    log::Info("offline_maps_data Key Not Found In Events");
    return;
  }
  std::vector<OfflineMapRecord>& known = offlineGameModeInfo;
  // This is noted before the loop, and `known` isn't changed until the end, so the first record
  // may bring in as many new maps as it likes.
  const bool isFirst = known.empty();
  std::vector<OfflineMapRecord> maps;
  for (const Step& step : record->steps) {
    const auto found = std::find_if(known.begin(), known.end(), [&](const OfflineMapRecord& map) {
      return IsSameText(map->id, StepReader(step).Id());
    });
    if (found == known.end() && !isFirst) {
      log::Warning("Step With Name " + StepReader(step).Id() + " Key Not Found");
      continue;
    }
    // A known map keeps its object, and the new step is read over the values that it already has.
    maps.push_back(found == known.end() ? std::make_shared<OfflineGameModeInfo>() : *found);
    ReadMap(step, *maps.back());
  }
  // The order of the latest record counts. If A, B and C are known and the record lists C and A,
  // then C gets index 0, A gets 1, and B drops out of the list.
  for (std::size_t i = 0; i < maps.size(); ++i) maps[i]->index = static_cast<int>(i);
  known = std::move(maps);
}

}  // namespace veloria
