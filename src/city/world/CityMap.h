#pragma once

#include <string>

#include "city/CityModels.h"

namespace veloria {

// Builds the souvenirs of a stored map, and writes down how they stand now.
class CityMap {
 public:
  // Puts this map in the place of what stands here. One that can't be right leaves the lawn empty, and says why.
  static bool TryLoadMapTiles(int cityId, const std::optional<CityMapData>& map, std::string& error);
  static bool TryValidateMap(int cityId, const std::optional<CityMapData>& map, std::string& error);
  // The size in which it is shown; stored ones may be too large, or no whole number.
  static int GetValidatedScaleMultiplier(const CityTileData& tile);

  static CityMapData GetMapData();
  static void ClearMapTiles();

 private:
  static void SpawnItem(const CityTileData& tile);
};

}  // namespace veloria
