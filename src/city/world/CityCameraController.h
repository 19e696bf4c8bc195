#pragma once

#include "engine/Component.h"
#include "engine/input/Pointer.h"

namespace veloria {

// Decides which part of the town is seen: one finger moves the view, two fingers or a wheel zoom. Places and sizes are
// in units of the town; a cell of the lawn is one unit wide.
class CityCameraController : public Component, public PressHandler, public WheelHandler {
 public:
  static constexpr int awakeOrder = -10;  // earlier than the screen
  static inline Ref<CityCameraController> Instance;

  Ref<Object> view;  // holds everything that is seen
  float dragSpeed = 1;
  float zoomSpeed = 1;
  // Half of the visible height, in units of the town: at the strongest zoom, and at the weakest one.
  float minZoom = 2;
  float maxZoom = 5;
  float orthographicSize = 5;  // half of the visible height when the city opens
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
  Vec2 targetPosition_;  // the position to which the view glides
  float size_ = 5;
  bool isHeld_ = false;
  Vec2 pointer_;
  // The distance between the two fingers when they began to zoom; 0 without two fingers.
  float initialPinchDistance_ = 0;
  float initialOrthoSize_ = 0;
};

}  // namespace veloria
