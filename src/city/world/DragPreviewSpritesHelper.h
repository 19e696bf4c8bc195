#pragma once

#include <optional>

#include "city/world/GridManager.h"

namespace veloria {

class Image;

// While a souvenir is dragged, shows the free cells, and the cells that the souvenir would cover, in a colour that
// tells whether it can land there.
class DragPreviewSpritesHelper : public Component {
 public:
  Ref<Image> marker;  // the picture that is copied for each marked cell of the city's grid
  Color validTint{0, 0.6f, 1, 0.35f};
  Color invalidTint{1, 0, 0, 0.35f};
  Color gridCellTint{1, 1, 1, 0.1f};

  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  using Pool = std::vector<Ref<Image>>;
  void ShowGridOverlay();
  void ShowFootprint(GridCell anchor, int size, bool canLand);
  void TellOfLanding(GridCell anchor, bool canLand);
  void DisableAll();
  // Marks these cells of the city's grid with pictures from `pool`, and removes the marks of all other cells.
  void Mark(Pool& pool, const std::vector<GridCell>& cells, Color tint);

  Pool pool_;      // the marks on the cells of the city's grid that the dragged souvenir would cover
  Pool gridPool_;  // while a souvenir is dragged: the marks on the free cells of the city's grid
  bool isGridVisible_ = false;
  std::optional<bool> lastValidState_;
  std::optional<GridCell> lastCell_;
  double lastSoundTime_ = 0;
};

}  // namespace veloria
