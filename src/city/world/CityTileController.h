#pragma once

#include "city/world/GridManager.h"
#include "engine/input/Pointer.h"

namespace veloria {

class CityTileHelper;
class CityWorld;

// A souvenir that stands in the city. A tap selects it; then the player can drag it to other free cells. If it is
// dropped where it doesn't fit, it goes back to its old place.
class CityTileController : public Component, public PressHandler {
 public:
  GridCell gridPosition;
  int scaleMultiplier = 1;  // how many cells of the city's grid the souvenir covers in each direction
  int maxScaleMultiplier = 1;
  float dragAlpha = 0.4f;
  Ref<CityTileHelper> helper;
  int souvenirId = 0;

  void Setup(int souvenir);

  // --- Its place ---
  bool PlaceInFirstAvailableCell();
  // Puts the souvenir on the cells that a stored map names. Gives false if it doesn't fit there.
  bool RestorePlacement(GridCell anchor, int requestedScaleMultiplier, bool isFlipX);
  void ApplyPlacement(GridCell anchor, int newScaleMultiplier);
  void RestoreLastValidPosition();

  // --- What the owner does with the souvenir; when a sound is played, the city counts as changed ---
  void FlipX(bool canPlaySound);
  bool IsFlipX() const;
  bool CanChangeScale() const;
  void ChangeScale(bool canPlaySound);
  // Takes the souvenir out of the city, and puts it back into the list of those that aren't in use.
  void Remove(bool canPlaySound);

  // Moves the souvenir with the finger that drags it, and keeps the distance between them.
  void Follow();
  void OnPress(const PointerEvent& event) override;
  void OnRelease(const PointerEvent& event) override;
  static void Describe(Type& type);

 private:
  bool IsSelected() const;
  void Drop();
  void MoveTo(Vec2 place);
  int NextScale() const { return scaleMultiplier % maxScaleMultiplier + 1; }

  Vec2 offset_;  // the distance from the finger to the souvenir while it is dragged
  Vec2 pressPosition_;
  bool isHeld_ = false;
};

}  // namespace veloria
