#pragma once

#include <string>

#include "city/CityModels.h"

namespace veloria {

// Builds the souvenirs of a stored map, and writes down how they stand now.
class CityMap {
 public:
  // Shows this map in the place of the present one. A map that can't be right leaves the lawn empty, and `error` says
  // why.
  static bool TryLoadMapTiles(int cityId, const std::optional<CityMapData>& map, std::string& error);
  static bool TryValidateMap(int cityId, const std::optional<CityMapData>& map, std::string& error);
  // The size in which a souvenir is shown; stored sizes may be too large, or no whole numbers.
  static int GetValidatedScaleMultiplier(const CityTileData& tile);

  static CityMapData GetMapData();
  static void ClearMapTiles();

 private:
  static void SpawnItem(const CityTileData& tile);
};

}  // namespace veloria
