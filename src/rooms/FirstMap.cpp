/*
 * Looks up an online map in the game data's "online_maps_data_v2" challenge, where each step
 * describes one map. Both public functions pass a test to Find, which builds the map from the
 * first step that meets it, and returns nothing if the record or a fitting step is absent.
 */
#include "rooms/FirstMap.h"

#include "settings/GameSettings.h"

namespace veloria {

namespace {

std::optional<OnlineGameModeInfo> Find(const std::function<bool(const OnlineGameModeInfo& map)>& isWanted) {
  using Util = ChallengeStepUtil;
  const Challenge* const record = Challenge::Find(GameSettings::GameData(), "online_maps_data_v2");
  if (!record) return std::nullopt;
  for (const Challenge::Step& step : record->steps) {
    const auto read = [&](const char* key, int& value) { Util::TryGetWinConditionItemIntValue(&step, key, value); };
    int type = 0;
    read("category_type", type);
    OnlineGameModeInfo map;
    // The id is what precedes the first underscore: "abc_2" gives "abc". A name without one is
    // taken whole.
    map.id = step.name.substr(0, step.name.find('_'));
    map.mapType = static_cast<models::MapType>(type);
    // Only id and mapType are set by now, so a test can't rely on other fields.
    if (!isWanted(map)) continue;
    Util::TryGetWinConditionItemValue(&step, "name_en", map.nameEn);
    Util::TryGetWinConditionItemValue(&step, "name_fa", map.nameFa);
    map.pay = std::stoi(step.price);
    // Whatever isn't paid in tickets counts as paid in coins.
    map.coinFee = !Util::IsTicketPayType(&step);
    read("players_count", map.playersCount);
    read("winCondition", map.winCondition);
    Util::TryGetRewardItemIntValue(&step, "ticket", map.reward);
    Util::TryGetRewardItemIntValue(&step, "xp", map.expReward);
    Util::TryGetRewardItemIntValue(&step, "cup", map.cupReward);
    map.minCap = 0.8f;
    map.maxCap = 3;
    map.isRevavIzodaroRoom = true;
    map.background = Picture::Named("scenes/ground-hokm");
    map.color = Color::Hex(0x2E9E4F);
    return map;
  }
  return std::nullopt;
}

}  // namespace

std::optional<OnlineGameModeInfo> FirstMap(models::MapType game) {
  return Find([=](const OnlineGameModeInfo& map) { return map.mapType == game; });
}

std::optional<OnlineGameModeInfo> FindMap(const std::string& id) {
  return Find([&](const OnlineGameModeInfo& map) { return map.id == id; });
}

}  // namespace veloria
