#pragma once

#include <string>

#include "city/CityModels.h"

namespace veloria {

// Places the souvenirs in a city as its stored map says, and makes such a map of the souvenirs that stand in the city
// now.
class CityMap {
 public:
  // Replaces the souvenirs in the city by those of this map. If the map is invalid, the city stays empty, and `error`
  // says why.
  static bool TryLoadMapTiles(int cityId, const std::optional<CityMapData>& map, std::string& error);
  static bool TryValidateMap(int cityId, const std::optional<CityMapData>& map, std::string& error);
  // The size in which a souvenir is shown. The stored size may be invalid: too large, or not a whole number.
  static int GetValidatedScaleMultiplier(const CityTileData& tile);

  static CityMapData GetMapData();
  static void ClearMapTiles();

 private:
  static void SpawnItem(const CityTileData& tile);
};

}  // namespace veloria
