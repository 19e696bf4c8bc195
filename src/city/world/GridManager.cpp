/*
 * Converts between cells of a diamond-shaped grid and places on the ground, and records which
 * souvenir covers which cells. The record is a map from cell to souvenir, in which a larger
 * souvenir has one entry for each cell it covers. Questions about room combine the grid's bounds
 * with this map. The record changes only through the occupation methods, so they must be called
 * whenever a souvenir is put down, moved or taken away.
 */
#include "city/world/GridManager.h"

#include "city/world/CityTileController.h"
#include "engine/Describe.h"

namespace veloria {

VELORIA_COMPONENT(GridManager)

void GridManager::Describe(Type& type) {
  type.Attribute<GridManager>("gridSize", [](GridManager& grid, const FieldContext& context, const std::string& text) {
    Vec2 size;
    ReadField(context, &text, size);
    grid.gridSize = {static_cast<int>(size.x), static_cast<int>(size.y)};
  });
}

// The corner (1, 0) with size 1 has its middle at (1.5, 0.5) in cells, which lies at (64, -64).
Vec2 GridManager::GetFootprintCenterWorld(GridCell corner, int size) {
  const float x = static_cast<float>(corner.x) + static_cast<float>(size) / 2;
  const float y = static_cast<float>(corner.y) + static_cast<float>(size) / 2;
  return Vec2{x - y, -x - y} * cellSize / 2;
}

// Undoes `GetFootprintCenterWorld` and rounds to the nearest corner: (64, -64) with size 1 gives
// 0.5 across and 1 down, and so the cell (1, 0) again.
GridCell GridManager::GetAnchorFromWorldPosition(Vec2 place, int size) {
  const float across = place.x / cellSize.x;
  const float down = -place.y / cellSize.y;
  const float half = static_cast<float>(size) / 2;
  return {static_cast<int>(std::lround(down + across - half)), static_cast<int>(std::lround(down - across - half))};
}

// With 10 columns the cells run from -5 to 4, so a souvenir of size 2 can begin at 3 at the
// latest. The sum is made in 64 bits so that extreme corners can't overflow. A size of 0 or less
// fits anywhere.
bool GridManager::IsFootprintWithinBounds(GridCell corner, int size) const {
  const auto fits = [size](std::int64_t first, int cells) {
    const int half = cells / 2;
    return first >= -half && first + size <= half;
  };
  return size <= 0 || (fits(corner.x, gridSize.x) && fits(corner.y, gridSize.y));
}

bool GridManager::CanOccupy(GridCell corner, int size, const CityTileController* ignore) const {
  if (!IsFootprintWithinBounds(corner, size)) return false;
  for (int x = 0; x < size; ++x) {
    for (int y = 0; y < size; ++y) {
      const CityTileController* occupier = GetOccupier(corner + GridCell{x, y});
      if (occupier && occupier != ignore) return false;
    }
  }
  return true;
}

CityTileController* GridManager::GetOccupier(GridCell cell) const {
  const auto found = occupiedCells_.find(cell);
  return found == occupiedCells_.end() ? nullptr : found->second.Get();
}

std::vector<GridCell> GridManager::AllCells() const {
  std::vector<GridCell> cells;
  for (int x = -(gridSize.x / 2); x < gridSize.x / 2; ++x) {
    for (int y = -(gridSize.y / 2); y < gridSize.y / 2; ++y) cells.push_back({x, y});
  }
  return cells;
}

bool GridManager::FindFreePlace(GridCell& place) const {
  std::vector<GridCell> cells = AllCells();
  // The squared distance is enough for ordering. The sort is stable, so cells at the same distance
  // keep the order of `AllCells`, and the choice is the same each time. If the grid is full,
  // `place` becomes (0, 0) and the result is false.
  std::ranges::stable_sort(cells, {}, [](GridCell cell) { return cell.x * cell.x + cell.y * cell.y; });
  const auto free = std::ranges::find_if(cells, [this](GridCell cell) { return !IsCellOccupied(cell); });
  place = free == cells.end() ? GridCell() : *free;
  return free != cells.end();
}

void GridManager::UpdateOccupation(CityTileController& tile) {
  // The old cells must go first, or a moved souvenir would keep blocking them. Entries of other
  // souvenirs on the new cells are overwritten, so check with `CanOccupy` beforehand.
  ClearOccupation(tile);
  for (int x = 0; x < tile.scaleMultiplier; ++x) {
    for (int y = 0; y < tile.scaleMultiplier; ++y) {
      const GridCell cell = tile.gridPosition + GridCell{x, y};
      if (IsWithinBounds(cell)) occupiedCells_[cell] = tile;
    }
  }
}

void GridManager::ClearOccupation(const CityTileController& tile) {
  // Searches by souvenir and not by position, so this works even after `gridPosition` has changed.
  std::erase_if(occupiedCells_, [&](const auto& entry) { return entry.second.Get() == &tile; });
}

std::vector<CityTileController*> GridManager::GetAllTiles() const {
  std::vector<CityTileController*> tiles;
  for (const auto& [cell, tile] : occupiedCells_) {
    // A souvenir of size 2 has up to four entries but is listed once.
    if (std::ranges::find(tiles, tile.Get()) == tiles.end()) tiles.push_back(tile.Get());
  }
  return tiles;
}

}  // namespace veloria
