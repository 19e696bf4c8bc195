#pragma once

#include <compare>
#include <map>

#include "engine/Component.h"

namespace veloria {

class CityTileController;

struct GridCell {
  int x = 0;
  int y = 0;
  auto operator<=>(const GridCell&) const = default;
  GridCell operator+(GridCell o) const { return {x + o.x, y + o.y}; }
};

// The grid of cells on which a city's souvenirs stand, with (0, 0) in the middle. Columns run down to the right, rows
// down to the left. A souvenir covers `size` cells in each direction, beginning with its corner cell.
class GridManager : public Component {
 public:
  static inline Ref<GridManager> instance;

  // The numbers of columns and rows of the city's grid; if a number is odd, the last column or row isn't used.
  GridCell gridSize{10, 10};

  // --- Cells and places ---
  static constexpr Vec2 cellSize{128, 64};
  // The middle of the area that a souvenir covers.
  static Vec2 GetFootprintCenterWorld(GridCell corner, int size);
  // Finds the corner cell of a souvenir of this size whose middle lies at `place`.
  static GridCell GetAnchorFromWorldPosition(Vec2 place, int size);

  // --- Room ---
  bool IsWithinBounds(GridCell cell) const { return IsFootprintWithinBounds(cell, 1); }
  bool IsFootprintWithinBounds(GridCell corner, int size) const;
  // Whether a souvenir fits on these cells. Cells that are covered by the souvenir `ignore` count as free.
  bool CanOccupy(GridCell corner, int size, const CityTileController* ignore) const;
  bool IsCellOccupied(GridCell cell) const { return GetOccupier(cell) != nullptr; }
  CityTileController* GetOccupier(GridCell cell) const;
  // Finds the free cell that is nearest to the middle of the grid.
  bool FindFreePlace(GridCell& place) const;
  std::vector<GridCell> AllCells() const;

  // --- Which souvenir stands where ---
  void UpdateOccupation(CityTileController& tile);
  void ClearOccupation(const CityTileController& tile);
  void ClearOccupations() { occupiedCells_.clear(); }
  std::vector<CityTileController*> GetAllTiles() const;

  static void Describe(Type& type);

 private:
  std::map<GridCell, Ref<CityTileController>> occupiedCells_;
};

}  // namespace veloria
