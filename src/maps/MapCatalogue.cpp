/*
 * Builds the offline maps and categories from configuration records, whose steps describe one
 * entry each. A StepReader copies the values that a step names and leaves the others alone. Thus
 * the shipped maps, read first, serve as defaults for the server's steps, which are read into the
 * same objects. Categories come from one source, the server's records if there are any. Last of
 * all, settings may switch single maps by their final position.
 */
#include "maps/MapCatalogue.h"

#include <charconv>

#include "base/Log.h"
#include "base/Version.h"
#include "engine/platform/Application.h"
#include "server/configuration/Configuration.h"
#include "server/configuration/Records.h"
#include "settings/GameSettings.h"

namespace veloria {

namespace {

using Step = Challenge::Step;

// The id is what precedes the first underscore: "abc_2" gives "abc". Without an underscore, find
// returns npos and the whole name is the id.
std::string IdOf(const Step& step) { return step.name.substr(0, step.name.find('_')); }

bool IsSameId(std::string_view one, std::string_view other) {
  // The characters are taken as unsigned char because tolower is undefined for negative values.
  // Ids of different lengths are unequal.
  return std::equal(one.begin(), one.end(), other.begin(), other.end(),
                    [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); });
}

// Takes the values of a step; what it doesn't name stays as it is.
class StepReader {
 public:
  explicit StepReader(const Step& step) : step_(step) {}

  void Read(std::string_view key, std::string& value) const {
    std::string read;
    if (ChallengeStepUtil::TryGetWinConditionItemValue(&step_, key, read)) value = read;
  }
  void Read(std::string_view key, int& value) const {
    int read = 0;
    if (ChallengeStepUtil::TryGetWinConditionItemIntValue(&step_, key, read)) value = read;
  }
  void Read(std::string_view key, float& value) const {
    double read = 0;
    if (ChallengeStepUtil::TryGetWinConditionItemDoubleValue(&step_, key, read)) value = static_cast<float>(read);
  }
  void Read(std::string_view key, bool& value) const {
    // The present value goes in as 0 or 1, so it survives a missing key. Of the numbers that a
    // step may name, only 1 means true; 2 gives false.
    int read = value ? 1 : 0;
    Read(key, read);
    value = read == 1;
  }
  template <typename Enum>
    requires std::is_enum_v<Enum>
  void Read(std::string_view key, Enum& value) const {
    // An enum is configured by its number, and a missing key returns the present one.
    int number = static_cast<int>(value);
    Read(key, number);
    value = static_cast<Enum>(number);
  }
  void ReadReward(std::string_view key, int& value) const {
    int read = 0;
    // Rewards are looked up among the step's reward items, apart from the win condition items that
    // the other functions read.
    if (ChallengeStepUtil::TryGetRewardItemIntValue(&step_, key, read)) value = read;
  }
  // `prefix` and the value name the picture; one that isn't here is replaced by `missing`.
  void Read(std::string_view key, Picture& value, const std::string& prefix, std::string_view missing) const {
    std::string id;
    Read(key, id);
    // Without an id the old picture stays; `missing` is for an id whose picture can't be found.
    if (!id.empty()) value = Picture::NamedOr(prefix + id, missing);
  }
  void Read(std::string_view key, Color& value) const {
    std::string text;
    Read(key, text);
    unsigned rgb = 0;
    const char* const end = text.data() + text.size();
    // Accepts just "#" and six hexadecimal digits, such as #FF8000. from_chars stops at the first
    // other character, so its pointer falls short of the end and the old colour stays.
    if (text.size() == 7 && text[0] == '#' && std::from_chars(text.data() + 1, end, rgb, 16).ptr == end) {
      value = Color::Hex(rgb);
    }
  }

 private:
  // Only a reference, so the step must outlive its reader.
  const Step& step_;
};

// Whether this version of the game is one that the category is meant for.
bool IsForThisVersion(const StepReader& reader) {
  // Versions are compared as vectors, number by number from the left: {1, 9} is below {1, 10},
  // though as text it would be above.
  const std::vector<int> present = ParseVersion(Application::Version());
  bool isMeant = true;
  // A limit that is absent, or that ParseVersion rejects with an Error, doesn't shut the category
  // out; the latter is logged.
  const auto check = [&](const char* key, const char* name, auto isOut) {
    std::string limit;
    reader.Read(key, limit);
    if (limit.empty()) return;
    try {
      if (isOut(ParseVersion(limit))) isMeant = false;
    } catch (const Error& error) {
      log::Error(std::string("Parse ") + name + " Err: " + error.what());
    }
  };
  // Both comparisons are strict, so the versions named as limits are themselves still allowed.
  check("since_version", "sinceVersion", [&](const std::vector<int>& limit) { return present < limit; });
  check("max_version", "maxVersion", [&](const std::vector<int>& limit) { return present > limit; });
  return isMeant;
}

CategoryModel ReadCategory(const Step& step) {
  const StepReader reader(step);
  CategoryModel category;
  category.id = IdOf(step);
  reader.Read("active", category.isActive);
  reader.Read("enable", category.isEnable);
  reader.Read("coming_soon", category.isComingSoon);
  reader.Read("under_maintained", category.underMaintained);
  reader.Read("category_type", category.categoryType);
  reader.Read("name_en", category.nameEn);
  reader.Read("name_fa", category.nameFa);
  reader.Read("map_icon", category.iconEn, "icons/game-", "missing/category-icon");
  reader.Read("map_icon_fa", category.iconFa, "icons/game-", "missing/category-icon");
  reader.Read("map_particle", category.particle);
  reader.Read("map_color", category.color);
  // Has to follow the reading of both switches, which it overrules. isComingSoon stays as read.
  if (!IsForThisVersion(reader)) category.isActive = category.isEnable = false;
  return category;
}

std::vector<int> ReadChances(const std::string& text) {
  std::vector<int> chances;
  // For "10-20" the pieces are 0 to 2 and 3 to 5. The last piece has no dash, so its end is the
  // text's size, and begin becomes 6, which ends the loop.
  for (std::size_t begin = 0; begin <= text.size();) {
    const std::size_t end = std::min(text.find('-', begin), text.size());
    chances.push_back(Json(text.substr(begin, end - begin)).As<int>());
    begin = end + 1;
  }
  return chances;
}

// Works on a new map or on one that already has values. The id and the price are taken from the
// step each time; the rest changes only where the step names it.
void ReadMap(const Step& step, OfflineGameModeInfo& map) {
  const StepReader reader(step);
  map.id = IdOf(step);
  map.pay = Json(step.price).As<int>();
  reader.ReadReward("coin", map.reward);
  reader.ReadReward("cup", map.cupReward);
  reader.ReadReward("xp", map.expReward);
  reader.Read("active", map.active);
  reader.Read("lvlUnlock", map.lvlNeed);
  reader.Read("randomDef", map.randomDef);
  reader.Read("randomAi", map.randomAi);
  reader.Read("chanceToDef", map.chanceToDef);
  reader.Read("winCondition", map.winCondition);
  reader.Read("vip", map.vip);
  reader.Read("vip_m", map.vipm);
  // Comes after both reads, so that vip_m alone is enough to make a map a VIP map, even if the
  // step sets vip to 0.
  if (map.vipm) map.vip = true;
  reader.Read("enable", map.isEnable);
  reader.Read("category_type", map.mapType);
  reader.Read("players_count", map.playersCount);
  reader.Read("min_cap", map.minCap);
  reader.Read("max_cap", map.maxCap);
  reader.Read("name_en", map.nameEn);
  reader.Read("name_fa", map.nameFa);
  reader.Read("xp_reward_multiplier", map.xpRewardMultiplier);
  reader.Read("abnormal_dice_percent", map.ludoAbnormalDicePercent);
  reader.Read("ludo_game_type", map.ludoGameType);
  reader.Read("have_yasa", map.haveYasaInShelem);
  reader.Read("have_score_difference", map.haveScoreDifferenceInShelem);
  reader.Read("ad_count", map.adCount);
  reader.Read("map_icon", map.image, "places/", "missing/map-icon");
  reader.Read("map_bg", map.background, "scenes/ground-", "scenes/ground-hokm");
  reader.Read("map_particle", map.particle);
  reader.Read("map_color", map.bgColor);
  std::string chances;
  reader.Read("include_chances", chances);
  // Without the key the map keeps the chances it has.
  if (!chances.empty()) map.includeChances = ReadChances(chances);
}

// The records that came with the game.
const std::vector<Challenge>& ShippedRecords() {
  // Read once, on the first call. Callers get a reference to this one list, which Read relies on
  // when it compares addresses.
  static const std::vector<Challenge> records =
      Challenge::ReadList(configuration::ReadRecords(configuration::Folder() / "game_data"));
  return records;
}

}  // namespace

void MapCatalogue::Read() {
  // ReadMaps takes an empty list as the sign of the first pass, so the maps must be cleared before
  // the shipped records are read.
  offlineGameModeInfo.clear();
  offlineCategories.clear();
  log::Guard("GameInit Error", [] {
    // These maps must be there before the server's steps, which can only change known ones. They
    // also remain if the server sends no map record.
    ReadMaps(ShippedRecords());
    const std::vector<Challenge>& served = GameSettings::GameData();
    const std::vector<Challenge>& records = served.empty() ? ShippedRecords() : served;
    if (const Challenge* categories = Challenge::Find(records, "offline_maps_categories")) {
      for (const Step& step : categories->steps) offlineCategories.push_back(ReadCategory(step));
    } else {
      log::Info("offline_maps_categories Key Not Found In Events");
    }
    // Compares addresses, not contents: they are equal only when the server's records were chosen
    // above. Otherwise the shipped maps would be read a second time.
    if (&records == &served) ReadMaps(served);
  });
  // The server may open and close single maps.
  for (std::size_t i = 0; i < offlineGameModeInfo.size(); ++i) {
    // The number in the setting is the position after the server's order was applied:
    // "offline_active0" is for the first map. Without a setting the map's own value counts, and
    // whatever isn't 1 becomes 0.
    int& active = offlineGameModeInfo[i]->active;
    active = GameSettings::Setting("offline_active" + std::to_string(i), active) == 1;
  }
}

void MapCatalogue::ReadMaps(const std::vector<Challenge>& records) {
  const Challenge* record = Challenge::Find(records, "offline_maps_data");
  if (!record) {
    log::Info("offline_maps_data Key Not Found In Events");
    return;
  }
  std::vector<OfflineMapRecord>& known = offlineGameModeInfo;
  // Decided before the loop; `known` itself is replaced only at the end, so each step is looked up
  // in the old list.
  const bool isFirst = known.empty();
  std::vector<OfflineMapRecord> maps;
  for (const Step& step : record->steps) {
    const auto found = std::find_if(known.begin(), known.end(),
                                    [&](const OfflineMapRecord& map) { return IsSameId(map->id, IdOf(step)); });
    // After the first pass an unknown id is skipped, so the server can't add maps.
    if (found == known.end() && !isFirst) {
      log::Warning("Step With Name " + IdOf(step) + " Key Not Found");
      continue;
    }
    // A known map keeps its object, and with it the values that this step doesn't name.
    maps.push_back(found == known.end() ? std::make_shared<OfflineGameModeInfo>() : *found);
    ReadMap(step, *maps.back());
  }
  // The new list has the record's order and maps alone. If A, B and C are known and the record
  // names C and A, then C gets index 0, A gets 1 and B is dropped.
  for (std::size_t i = 0; i < maps.size(); ++i) maps[i]->index = static_cast<int>(i);
  known = std::move(maps);
}

}  // namespace veloria
