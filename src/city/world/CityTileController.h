#pragma once

#include "city/world/GridManager.h"
#include "engine/input/Pointer.h"

namespace veloria {

class CityTileHelper;
class CityWorld;

// A souvenir that stands in the city. A tap chooses it; then it follows the finger. Where it is let go, it stands from
// then on, or it goes back if it can't.
class CityTileController : public Component, public PressHandler {
 public:
  GridCell gridPosition;
  int scaleMultiplier = 1;  // how many cells the souvenir covers each way
  int maxScaleMultiplier = 1;
  float collierScaleMultiplier = 1.5f;  // how much larger the souvenir's touch area is while it is chosen
  float dragAlpha = 0.4f;
  Ref<CityTileHelper> helper;
  int souvenirId = 0;

  void Setup(int souvenir);

  // --- Its place ---
  bool PlaceInFirstAvailableCell();
  // Puts the souvenir where a stored map has it. False when it can't stand there.
  bool RestorePlacement(GridCell anchor, int requestedScaleMultiplier, bool isFlipX);
  void ApplyPlacement(GridCell anchor, int newScaleMultiplier);
  void RestoreLastValidPosition();

  // --- What the owner does with the souvenir; when a sound is played, the city counts as changed ---
  void FlipX(bool canPlaySound);
  bool IsFlipX() const;
  bool CanChangeScale() const;
  void ChangeScale(bool canPlaySound);
  // Takes the souvenir out of the city, and puts it back among those that wait for a place.
  void Remove(bool canPlaySound);

  // Keeps the souvenir under the finger, at the point where it was taken.
  void Follow();
  void OnPress(const PointerEvent& event) override;
  void OnRelease(const PointerEvent& event) override;
  static void Describe(Type& type);

 private:
  bool IsSelected() const;
  void Drop();
  void MoveTo(Vec2 place);
  int NextScale() const { return scaleMultiplier % maxScaleMultiplier + 1; }

  Vec2 offset_;  // the distance of the souvenir from the finger
  Vec2 pressPosition_;
  bool isHeld_ = false;
};

}  // namespace veloria
