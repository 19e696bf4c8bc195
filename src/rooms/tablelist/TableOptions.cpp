#include "rooms/tablelist/TableOptions.h"

namespace veloria {

namespace {

constexpr int usual = 4;  // how many players or rounds a table has if the settings for this map don't tell it

// Lists all values that a setting, such as the number of players, can have on this map. Each preset is a possible
// combination of settings, and `passes` tells which presets count.
template <typename Value, typename Passes>
std::vector<Value> Distinct(const OnlineGameModeInfo& map, Value CustomOnlineGameModeInfo::* member, Passes passes) {
  std::vector<Value> values;
  for (const CustomOnlineGameModeInfo& preset : map.customOnlineGameModeInfos) {
    const bool isNew = std::ranges::find(values, preset.*member) == values.end();
    if (isNew && passes(preset)) values.push_back(preset.*member);
  }
  return values;
}

int FirstOf(const std::vector<int>& values) { return values.empty() ? usual : values.front(); }

}  // namespace

TableOptions::TableOptions(OnlineGameModeInfo map) : map_(std::move(map)) {
  const std::vector<LudoGameType> types = LudoTypes();
  const bool canBeAlone = std::ranges::find(types, LudoGameType::AllPlayerOpponents) != types.end();
  ChooseLudoType(canBeAlone ? LudoGameType::AllPlayerOpponents : LudoGameType::None);
}

std::vector<LudoGameType> TableOptions::LudoTypes() const {
  return Distinct(map_, &CustomOnlineGameModeInfo::ludoGameType,
                  [](const auto& preset) { return preset.ludoGameType != LudoGameType::None; });
}

std::vector<int> TableOptions::PlayerCounts() const {
  return Distinct(map_, &CustomOnlineGameModeInfo::playersCount, [&](const auto& preset) {
    return chosen_.ludoGameType == LudoGameType::None || preset.ludoGameType == chosen_.ludoGameType;
  });
}

std::vector<int> TableOptions::WinConditions() const {
  return Distinct(map_, &CustomOnlineGameModeInfo::rounds, [&](const auto& preset) {
    return preset.playersCount == chosen_.playersCount &&
           (chosen_.ludoGameType == LudoGameType::None || preset.ludoGameType == chosen_.ludoGameType);
  });
}

void TableOptions::ChooseLudoType(LudoGameType type) {
  chosen_.ludoGameType = type;
  ChoosePlayersCount(FirstOf(PlayerCounts()));
}

void TableOptions::ChoosePlayersCount(int count) {
  chosen_.playersCount = count;
  chosen_.rounds = FirstOf(WinConditions());
}

void TableOptions::ChooseShelemRules(int rules) {
  chosen_.haveYasa = rules == 2;
  chosen_.haveScoreDifference = rules > 0;
}

}  // namespace veloria
