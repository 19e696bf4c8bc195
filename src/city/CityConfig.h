#pragma once

#include <utility>
#include <vector>

#include "services/packs/AssetBundlePack.h"

namespace veloria {

// The configuration of cities: prices in tickets, and how large souvenirs may be.
class CityConfig {
 public:
  // The price for renaming a city the first time, the second time, and so on.
  static inline std::vector<int> changeNameCosts;
  // What the player pays to open each of their cities; the first city is free.
  static inline std::vector<int> cityUnlockCosts;

  static void GetCityConfigs();

  // --- Names: the last price also holds for all later changes ---
  static int GetCurrentCityChangeNameCost(int cityId);
  static int GetCityNameChangeCount(int cityId);
  // Counts how often the city was renamed, which raises the price of the next new name.
  static void ChangeCityName(int cityId);

  // The largest size of a souvenir, from 1 to 5, which is also the number of its rarity: rare souvenirs may be larger.
  static int GetSouvenirMaxScaleMultiplier(const AssetBundlePack::Souvenir& souvenir);

 private:
  // For each size of a souvenir: how many copies of it exist in the whole game, from the fewest to the most.
  static inline std::vector<std::pair<int, int>> cityScaleRanges_;
};

}  // namespace veloria
