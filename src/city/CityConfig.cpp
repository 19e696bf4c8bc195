/*
 * Reads the city prices and souvenir size ranges from the game data, and answers questions about
 * them. GetCityConfigs is registered as a start step and fills the static lists; until then, or if
 * the record is missing, renaming costs 0 and souvenirs keep size 1. The rename counts live apart
 * from this, as a JSON record in Economy that is read anew for each question.
 */
#include "city/CityConfig.h"

#include "base/AtStart.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "engine/launch/StartSteps.h"
#include "player/economy/Economy.h"
#include "services/settings/Configuration.h"

namespace veloria {

namespace {

VELORIA_AT_START { StartSteps::Register("CityManager.Init", &CityConfig::GetCityConfigs); }

// How often each city was renamed, by the city's id. A count that can't be read is taken as 0.
Json NameChanges() {
  Json changes = Json::Record();
  const std::string stored = Economy::CityNameChange();
  if (!stored.empty()) log::Guard("CityNameChange", [&] { changes = Json::Parse(stored); });
  return changes.IsRecord() ? changes : Json::Record();
}

}  // namespace

void CityConfig::GetCityConfigs() {
  // Empties the lists first, so that a second call replaces the old settings instead of adding to
  // them.
  changeNameCosts.clear();
  cityUnlockCosts.clear();
  cityScaleRanges_.clear();
  if (Configuration::GameData().empty()) return;
  const Challenge* record = Challenge::Find(Configuration::GameData(), "souvenir_city_config");
  if (!record) return log::Error("souvenir_city_config Key Not Found In GameData");
  log::Guard("GetCityConfigs Err", [&] {
    for (const Challenge::Step& step : record->steps) {
      if (!step.win_conditions) continue;
      for (const Challenge::Item& item : *step.win_conditions) {
        const std::string value = item.item_count.value_or("");
        if (step.name == "change_name_cost") changeNameCosts.push_back(ParseNumber<int>(value));
        if (step.name == "unlock_cost") cityUnlockCosts.push_back(ParseNumber<int>(value));
        if (step.name != "zoom_config") continue;
        // "11-100" gives the range 11 to 100. Without a hyphen both positions are npos, and npos +
        // 1 wraps to 0, so "5" becomes the range 5 to 5.
        const std::size_t from = value.find('-'), to = value.rfind('-');
        cityScaleRanges_.emplace_back(ParseNumber<int>(value.substr(0, from)), ParseNumber<int>(value.substr(to + 1)));
      }
    }
  });
}

int CityConfig::GetCurrentCityChangeNameCost(int cityId) {
  if (changeNameCosts.empty()) return 0;
  // A negative count would turn into a huge unsigned number and pick the last price, so it is
  // raised to 0. With the prices 10, 20 and 50, no earlier change costs 10, and five earlier
  // changes cost 50.
  const auto count = static_cast<std::size_t>(std::max(GetCityNameChangeCount(cityId), 0));
  return changeNameCosts[std::min(count, changeNameCosts.size() - 1)];
}

int CityConfig::GetCityNameChangeCount(int cityId) { return NameChanges().GetOr(std::to_string(cityId), 0); }

void CityConfig::ChangeCityName(int cityId) {
  // Writes the whole record back with one count raised, so the counts of the other cities stay.
  Json changes = NameChanges();
  changes.Set(std::to_string(cityId), GetCityNameChangeCount(cityId) + 1);
  Economy::SetCityNameChange(changes.Write());
}

int CityConfig::GetSouvenirMaxScaleMultiplier(const AssetBundlePack::Souvenir& souvenir) {
  const auto isIn = [&](const std::pair<int, int>& range) {
    return range.first <= souvenir.maxCap && souvenir.maxCap <= range.second;
  };
  // Both ends of a range belong to it, and the first match wins. With the ranges 101-1000, 11-100
  // and 1-10, a maxCap of 50 is in the second one and gives 2.
  const auto found = std::ranges::find_if(cityScaleRanges_, isIn);
  return found == cityScaleRanges_.end() ? 1 : static_cast<int>(found - cityScaleRanges_.begin()) + 1;
}

}  // namespace veloria
