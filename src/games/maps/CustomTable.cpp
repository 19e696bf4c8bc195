/*
 * Turns a player's choices for their own table into the fee and prizes of a map:
 * `SetCurrentRoomInfo` picks a preset, limits the fee, and scales cups and experience with
 * `CalculateReward`.
 */
#include "games/maps/CustomTable.h"

namespace veloria {

CustomOnlineGameModeInfo PresetOf(const OnlineGameModeInfo& map, const CustomTable& table) {
  const auto& presets = map.customOnlineGameModeInfos;
  // Without presets the result is all zeros, so cups, experience and reward come out as 0, too.
  if (presets.empty()) return {};
  const auto fitting = std::ranges::find_if(presets, [&](const CustomOnlineGameModeInfo& preset) {
    return preset.rounds == table.rounds && preset.playersCount == table.playersCount &&
           (table.ludoGameType == LudoGameType::None || preset.ludoGameType == table.ludoGameType);
  });
  return fitting == presets.end() ? presets.front() : *fitting;
}

int CalculateReward(int min, int max, int maxFee, int maxRound, int currentFee, int currentRound) {
  const float share = static_cast<float>(std::int64_t{maxFee} * maxRound) / static_cast<float>(max);
  // With limits of 10 and 100, a `maxFee` of 1000 and 7 rounds, `share` is 70, so a fee of 500
  // over 7 rounds gives 3500 / 70 = 50. If `max` is 0, `share` is infinite or NaN, and the divisor
  // falls back to 1.
  const std::int64_t divisor = std::isfinite(share) && share >= 2 ? static_cast<std::int64_t>(share) : 1;
  const std::int64_t value = std::int64_t{currentFee} * currentRound / divisor;
  return value < min ? min : static_cast<int>(std::min<std::int64_t>(value, max));
}

void SetCurrentRoomInfo(OnlineGameModeInfo& map, const CustomTable& table) {
  const CustomOnlineGameModeInfo preset = PresetOf(map, table);
  const int fee = map.OwnFeeOf(table.fee);
  const auto reward = [&](int min, int max) {
    return CalculateReward(min, max, preset.maxFee, preset.rounds, fee, table.rounds);
  };
  map.winCondition = table.rounds;
  map.pay = fee;
  map.playersCount = table.playersCount;
  map.ludoGameType = table.ludoGameType;
  map.haveYasaInShelem = table.haveYasa;
  map.haveScoreDifferenceInShelem = table.haveScoreDifference;
  map.haveSarasNaras = table.haveSarasNaras;
  map.cupReward = reward(preset.minCup, preset.maxCup);
  map.expReward = reward(preset.minXp, preset.maxXp);
  // The fraction is cut off: 1.5 times a fee of 25 gives 37.
  map.reward = static_cast<int>(preset.rewardMultiplier * fee);
  map.lastPredictRound = preset.lastPredictRound;
  map.predictionFactor = preset.predictionFactor;
  map.predictionAmount = preset.predictionAmount;
  map.coinFee = false;
}

}  // namespace veloria
