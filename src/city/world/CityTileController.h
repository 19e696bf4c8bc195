#pragma once

#include "city/world/GridManager.h"
#include "engine/input/Pointer.h"

namespace veloria {

class CityTileHelper;
class CityWorld;

// A souvenir that stands in the city. A tap chooses it; then it follows the finger, and where it is let go it stands
// from then on, or it goes back.
class CityTileController : public Component, public PressHandler {
 public:
  GridCell gridPosition;
  int scaleMultiplier = 1;  // how many cells it covers each way
  int maxScaleMultiplier = 1;
  float collierScaleMultiplier = 1.5f;  // how much larger it is to the touch while it is chosen
  float dragAlpha = 0.4f;
  Ref<CityTileHelper> helper;
  int souvenirId = 0;

  void Setup(int souvenir);

  // --- Its place ---
  bool PlaceInFirstAvailableCell();
  // Where a stored map has it. False when it can't stand there.
  bool RestorePlacement(GridCell anchor, int requestedScaleMultiplier, bool isFlipX);
  void ApplyPlacement(GridCell anchor, int newScaleMultiplier);
  void RestoreLastValidPosition();

  // --- What its owner does to it; with a sound the city counts as changed ---
  void FlipX(bool canPlaySound);
  bool IsFlipX() const;
  bool CanChangeScale() const;
  void ChangeScale(bool canPlaySound);
  // Back to the other souvenirs that wait for a place.
  void Remove(bool canPlaySound);

  // Keeps it under the finger, which has it by the place that it took.
  void Follow();
  void OnPress(const PointerEvent& event) override;
  void OnRelease(const PointerEvent& event) override;
  static void Describe(Type& type);

 private:
  bool IsSelected() const;
  void Drop();
  void MoveTo(Vec2 place);
  int NextScale() const { return scaleMultiplier % maxScaleMultiplier + 1; }

  Vec2 offset_;  // from the finger
  Vec2 pressPosition_;
  bool isHeld_ = false;
};

}  // namespace veloria
