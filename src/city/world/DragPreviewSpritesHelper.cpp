/*
 * Draws the marks that accompany a dragged souvenir. `LateUpdate` looks at the city's dragged
 * souvenir in each frame: when a drag begins it marks the free cells once, then it redraws the
 * covered cells as the souvenir moves, and when the drag is over it hides everything. Both kinds
 * of marks come from pools of pictures that are reused.
 */
#include "city/world/DragPreviewSpritesHelper.h"

#include "city/world/CityTileController.h"
#include "city/world/CityWorld.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Image.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(DragPreviewSpritesHelper)

void DragPreviewSpritesHelper::Describe(Type& type) {
  VELORIA_FIELDS(DragPreviewSpritesHelper, marker, validTint, invalidTint, gridCellTint);
}

void DragPreviewSpritesHelper::LateUpdate() {
  const CityTileController* tile = CityWorld::instance->currentDraggedItem.Get();
  if (!tile) return DisableAll();
  if (!isGridVisible_) ShowGridOverlay();
  const GridCell anchor =
      GridManager::GetAnchorFromWorldPosition(tile->GetObject().AnchoredPosition(), tile->scaleMultiplier);
  // The souvenir itself is passed along, so that the cells it still holds from before the drag
  // don't block it.
  const bool canLand = GridManager::instance->CanOccupy(anchor, tile->scaleMultiplier, tile);
  TellOfLanding(anchor, canLand);
  ShowFootprint(anchor, tile->scaleMultiplier, canLand);
}

void DragPreviewSpritesHelper::DisableAll() {
  // The flag makes this cheap in the frames without a drag: the marks are hidden only once.
  // Forgetting the last cell lets the next drag begin as new.
  if (!std::exchange(isGridVisible_, false)) return;
  Mark(pool_, {}, {});
  Mark(gridPool_, {}, {});
  lastValidState_.reset();
  lastCell_.reset();
}

// Plays a sound when the dragged souvenir comes over cells where it fits, but not too often.
void DragPreviewSpritesHelper::TellOfLanding(GridCell anchor, bool canLand) {
  constexpr double pause = 0.2;
  // An empty optional differs from any value, so the first cell of a drag counts as new.
  const bool isNew = lastCell_ != anchor || lastValidState_ != canLand;
  // The cell is noted even if no sound follows. If a sound played at 3.0 s and the next cell is
  // reached at 3.1 s, that cell stays silent, however long the souvenir rests there.
  lastCell_ = anchor;
  lastValidState_ = canLand;
  if (!isNew || !canLand || Time::SinceStart() - lastSoundTime_ <= pause) return;
  lastSoundTime_ = Time::SinceStart();
  PlaySound(AudioManager::instance->exp);
}

// Marks the cells that are free when the player begins to drag a souvenir.
void DragPreviewSpritesHelper::ShowGridOverlay() {
  isGridVisible_ = true;
  std::vector<GridCell> free = GridManager::instance->AllCells();
  std::erase_if(free, [](GridCell cell) { return GridManager::instance->IsCellOccupied(cell); });
  Mark(gridPool_, free, gridCellTint);
}

void DragPreviewSpritesHelper::ShowFootprint(GridCell anchor, int size, bool canLand) {
  std::vector<GridCell> covered;
  // For size 2 the offsets are (0, 0), (0, 1), (1, 0) and (1, 1). Cells beyond the edge of the
  // grid get no mark.
  for (int i = 0; i < size * size; ++i) {
    const GridCell cell = anchor + GridCell{i / size, i % size};
    if (GridManager::instance->IsWithinBounds(cell)) covered.push_back(cell);
  }
  Mark(pool_, covered, canLand ? validTint : invalidTint);
}

// The pool only grows. If it holds four pictures and one cell is asked for, the first is moved
// there and the other three are hidden; an empty list hides them all.
void DragPreviewSpritesHelper::Mark(Pool& pool, const std::vector<GridCell>& cells, Color tint) {
  while (pool.size() < cells.size()) {
    pool.emplace_back(Object::Copy(marker->GetObject(), &GetObject()).Get<Image>());
  }
  for (std::size_t i = 0; i < pool.size(); ++i) {
    Object& object = pool[i]->GetObject();
    object.SetActive(i < cells.size());
    if (i >= cells.size()) continue;
    object.SetAnchoredPosition(GridManager::GetFootprintCenterWorld(cells[i], 1));
    pool[i]->color = tint;
  }
}

}  // namespace veloria
