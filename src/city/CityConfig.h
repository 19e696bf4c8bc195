#pragma once

#include <utility>
#include <vector>

#include "services/packs/AssetBundlePack.h"

namespace veloria {

// What the configuration says of cities: prices in tickets, and how large a souvenir may grow.
class CityConfig {
 public:
  static inline std::vector<int> changeNameCosts;  // of a city's first new name, its second ...
  static inline std::vector<int> cityUnlockCosts;  // one for each city that a player can have; the first is free

  static void GetCityConfigs();

  // --- Names: the last price holds for all that follow ---
  static int GetCurrentCityChangeNameCost(int cityId);
  static int GetCityNameChangeCount(int cityId);
  static void ChangeCityName(int cityId);  // counts one more

  // The rarer a souvenir, the larger it may stand: from 1 to 5, which are also its rarities.
  static int GetSouvenirMaxScaleMultiplier(const AssetBundlePack::Souvenir& souvenir);

 private:
  static inline std::vector<std::pair<int, int>> cityScaleRanges_;  // how many copies there are, from and to
};

}  // namespace veloria
