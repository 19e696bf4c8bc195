#pragma once

#include <utility>
#include <vector>

#include "services/packs/AssetBundlePack.h"

namespace veloria {

// What the configuration says about cities: prices in tickets, and how large a souvenir may be.
class CityConfig {
 public:
  static inline std::vector<int> changeNameCosts;  // the price of a city's first new name, of its second, and so on
  // What the player pays to open each of their cities; the first city is free.
  static inline std::vector<int> cityUnlockCosts;

  static void GetCityConfigs();

  // --- Names: the last price also holds for all later changes ---
  static int GetCurrentCityChangeNameCost(int cityId);
  static int GetCityNameChangeCount(int cityId);
  static void ChangeCityName(int cityId);  // counts a new name

  // The largest size of a souvenir, from 1 to 5, which is also the number of its rarity: rare souvenirs may be larger.
  static int GetSouvenirMaxScaleMultiplier(const AssetBundlePack::Souvenir& souvenir);

 private:
  static inline std::vector<std::pair<int, int>> cityScaleRanges_;  // the range of copies that exist, for each size
};

}  // namespace veloria
