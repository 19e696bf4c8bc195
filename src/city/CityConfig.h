#pragma once

#include <utility>
#include <vector>

#include "services/packs/AssetBundlePack.h"

namespace veloria {

// The settings of the cities that players build: the prices in tickets, and how large souvenirs may be there.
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

  // How much a souvenir can be enlarged in a city, from 1 to 5 times. Rare souvenirs can be larger.
  static int GetSouvenirMaxScaleMultiplier(const AssetBundlePack::Souvenir& souvenir);

 private:
  // Decides how much a souvenir can be enlarged, by the number of its copies in the whole game. The first entry is the
  // range of copies for size 1, the second one for size 2, and so on.
  static inline std::vector<std::pair<int, int>> cityScaleRanges_;
};

}  // namespace veloria
