/*
 * Turns a stored map into souvenirs in the city, and back. Loading first checks the whole map
 * without touching the city, then empties the city, and then creates the souvenirs one by one. The
 * check also makes sure that the tiles and their geo data are present, which `SpawnItem` relies
 * on. The souvenirs live under a parent in `CityWorld`, but their cells are recorded in
 * `GridManager`, so both have to be emptied together.
 */
#include "city/world/CityMap.h"

#include <set>

#include "base/Log.h"
#include "city/CityConfig.h"
#include "city/world/CityTileController.h"
#include "city/world/CityWorld.h"
#include "player/cosmetics/Souvenirs.h"

namespace veloria {

namespace {

std::string TextOf(int number) { return std::to_string(number); }
std::string TextOf(GridCell cell) { return "(" + TextOf(cell.x) + ", " + TextOf(cell.y) + ")"; }

bool IsNearly(float a, float b) { return std::abs(a - b) <= 1e-6f * std::max(std::abs(a), std::abs(b)); }

}  // namespace

int CityMap::GetValidatedScaleMultiplier(const CityTileData& tile) {
  const int largest = CityConfig::GetSouvenirMaxScaleMultiplier(SouvenirUtil::GetSouvenirById(tile.souvenirId));
  // Clamps first and rounds afterwards: if the largest size is 3, a stored 0.2 gives 1, and both
  // 2.6 and 7 give 3. The stored number has to be finite, because NaN would pass through the
  // clamp.
  return static_cast<int>(std::lrint(std::clamp(tile.geoData->scaleMultiplier, 1.0f, static_cast<float>(largest))));
}

bool CityMap::TryValidateMap(int cityId, const std::optional<CityMapData>& map, std::string& error) {
  const auto fail = [&](std::string why) {
    error = std::move(why);
    return false;
  };
  // No map at all is valid and leads to an empty city.
  if (!map) return true;
  std::set<GridCell> claimed;
  const std::string city = "Invalid city " + TextOf(cityId);
  for (int index = 0; const std::optional<CityTileData>& tile : map->tilesData) {
    if (!tile) return fail(city + " map tile at index " + TextOf(index) + ": tile data is null.");
    ++index;
    const std::string souvenir = " souvenir " + TextOf(tile->souvenirId);
    if (!tile->geoData) return fail(city + souvenir + ": geo data is null.");
    const GridCell anchor{tile->geoData->gridX, tile->geoData->gridY};
    const float stored = tile->geoData->scaleMultiplier;
    if (!std::isfinite(stored)) {
      return fail(city + souvenir + " at (" + TextOf(anchor.x) + "," + TextOf(anchor.y) + "): scale is not finite.");
    }
    const int scale = GetValidatedScaleMultiplier(*tile);
    // A size that isn't supported doesn't make the map invalid; the checks below go on with the
    // corrected one.
    if (!IsNearly(static_cast<float>(scale), stored)) {
      log::Warning("City " + TextOf(cityId) + souvenir + " at " + TextOf(anchor) + " has scale " +
                   Json(stored).Write() + "; loading with supported scale " + TextOf(scale) + ".");
    }
    const std::string place = city + souvenir + " at " + TextOf(anchor) + " with scale " + TextOf(scale);
    if (!GridManager::instance->IsFootprintWithinBounds(anchor, scale)) {
      return fail(place + ": footprint is outside the grid.");
    }
    // Claims each cell of the square: with scale 2, `i` runs from 0 to 3 and gives the offsets (0,
    // 0), (0, 1), (1, 0) and (1, 1). The insertion fails if an earlier souvenir has claimed the
    // cell.
    for (int i = 0; i < scale * scale; ++i) {
      const GridCell cell = anchor + GridCell{i / scale, i % scale};
      if (!claimed.insert(cell).second) return fail(place + ": cell " + TextOf(cell) + " overlaps another souvenir.");
    }
  }
  return true;
}

bool CityMap::TryLoadMapTiles(int cityId, const std::optional<CityMapData>& map, std::string& error) {
  const bool isValid = TryValidateMap(cityId, map, error);
  ClearMapTiles();
  if (!isValid || !map) return isValid;
  try {
    for (const std::optional<CityTileData>& tile : map->tilesData) SpawnItem(*tile);
  } catch (const std::exception& failure) {
    // Removes the souvenirs that were placed before the failure, so that no half-built city
    // remains.
    ClearMapTiles();
    error = "Failed to rebuild city " + TextOf(cityId) + ": " + failure.what();
    return false;
  }
  return true;
}

void CityMap::SpawnItem(const CityTileData& tile) {
  const GridCell anchor{tile.geoData->gridX, tile.geoData->gridY};
  const int scale = GetValidatedScaleMultiplier(tile);
  if (CityWorld::instance->Create(tile.souvenirId).RestorePlacement(anchor, scale, tile.geoData->isFlipX)) return;
  throw Error("Cannot occupy anchor " + TextOf(anchor) + " with scale " + TextOf(scale) + " for souvenir " +
              TextOf(tile.souvenirId) + ".");
}

CityMapData CityMap::GetMapData() {
  CityMapData map;
  map.tilesData = {};
  for (const CityTileController* tile : GridManager::instance->GetAllTiles()) {
    const CityTileGeoData place{tile->gridPosition.x, tile->gridPosition.y, tile->IsFlipX(),
                                static_cast<float>(tile->scaleMultiplier)};
    map.tilesData.push_back(CityTileData{place, tile->souvenirId});
  }
  return map;
}

void CityMap::ClearMapTiles() {
  for (Object* tile : CityWorld::instance->tilePrefabParent->Children()) {
    // The souvenir is hidden at once, because destroyed objects stay until the end of the frame.
    tile->SetActive(false);
    tile->Destroy();
  }
  // The souvenirs were destroyed without their `Remove`, so their cells have to be freed here, or
  // the next map would find them taken.
  GridManager::instance->ClearOccupations();
}

}  // namespace veloria
