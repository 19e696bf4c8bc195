#pragma once

#include "engine/Component.h"
#include "engine/input/Pointer.h"

namespace veloria {

// Decides which part of the city is visible: one finger moves the view, two fingers or a mouse wheel zoom. Positions
// and sizes are in units of the city; a cell of its grid is one unit wide.
class CityCameraController : public Component, public PressHandler, public WheelHandler {
 public:
  // `Awake` of this component is called before that of the components of the city's screen.
  static constexpr int awakeOrder = -10;
  static inline Ref<CityCameraController> instance;

  Ref<Object> view;  // the parent of everything that is visible in the city
  float dragSpeed = 1;
  float zoomSpeed = 1;
  // Half of the visible height, in units of the city: at the strongest zoom, and at the weakest one.
  float minZoom = 2;
  float maxZoom = 5;
  float orthographicSize = 5;  // half of the height of the part of the city that is visible when the city opens
  // The corners of the area that the player can see by moving the view. A larger screen shows more.
  Vec2 mapBoundsMin;
  Vec2 mapBoundsMax{8, 8};

  void ResetCameraPosition();

  void OnPress(const PointerEvent& event) override;
  void OnRelease(const PointerEvent&) override { isHeld_ = false; }
  void OnWheel(const PointerEvent& event) override;
  void Awake() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  void Pan();
  void Pinch();
  void Zoom(float size);
  void ClampTarget();
  Vec2 ToWorld(Vec2 pointer) const;

  Vec2 position_;
  Vec2 targetPosition_;  // the position to which the view of the city glides
  float size_ = 5;
  bool isHeld_ = false;
  Vec2 pointer_;
  // The distance between the two fingers when they began to zoom; 0 while fewer than two fingers touch the screen.
  float initialPinchDistance_ = 0;
  float initialOrthoSize_ = 0;
};

}  // namespace veloria
