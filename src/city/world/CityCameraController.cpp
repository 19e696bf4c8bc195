#include "city/world/CityCameraController.h"

#include "city/world/CityTileController.h"
#include "city/world/CityWorld.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/input/Input.h"

namespace veloria {

VELORIA_COMPONENT(CityCameraController)

namespace {

constexpr float canvasHeight = 1280;
// The size of a city's grid cell on the screen when the screen is ten cells high.
constexpr float unit = GridManager::cellSize.x;

bool IsSouvenirDragged() { return static_cast<bool>(CityWorld::instance->heldTile); }

}  // namespace

void CityCameraController::Describe(Type& type) {
  VELORIA_FIELDS(CityCameraController, view, dragSpeed, zoomSpeed, minZoom, maxZoom, orthographicSize, mapBoundsMin,
                 mapBoundsMax);
}

void CityCameraController::Awake() { ResetCameraPosition(); }

void CityCameraController::ResetCameraPosition() {
  targetPosition_ = {};
  size_ = orthographicSize;
}

Vec2 CityCameraController::ToWorld(Vec2 pointer) const {
  return (view->WorldMatrix().Inverse() * Vec3(pointer)).Xy() / unit;
}

void CityCameraController::Update() {
  // The drag also ends if the object under the finger was removed before the finger was lifted.
  isHeld_ = isHeld_ && Input::Get().IsPointerHeld();
  if (!IsSouvenirDragged()) {
    Pinch();
    Pan();
  }
  ClampTarget();
  constexpr float quickness = 10;
  position_ = Lerp(position_, targetPosition_, Clamp01(Time::DeltaTime() * quickness));
  const float scale = canvasHeight / 2 / unit / size_;
  view->SetLocalScale(scale);
  view->SetAnchoredPosition(position_ * (-unit * scale));
}

void CityCameraController::ClampTarget() {
  const auto clamp = [](float value, float low, float high) {
    return low > high ? (low + high) / 2 : std::clamp(value, low, high);
  };
  // Half of the width and height of the part of the city that is visible.
  const Vec2 seen = World::Get().view * (size_ / canvasHeight);
  targetPosition_ = {clamp(targetPosition_.x, mapBoundsMin.x + seen.x, mapBoundsMax.x - seen.x),
                     clamp(targetPosition_.y, mapBoundsMin.y + seen.y, mapBoundsMax.y - seen.y)};
}

void CityCameraController::Zoom(float size) { size_ = std::clamp(size, minZoom, maxZoom); }

void CityCameraController::OnWheel(const PointerEvent& event) {
  if (!IsSouvenirDragged()) Zoom(size_ - event.delta.y * zoomSpeed);
}

void CityCameraController::OnPress(const PointerEvent& event) {
  isHeld_ = true;
  pointer_ = event.position;
}

// Moves the view of the city along with the finger.
void CityCameraController::Pan() {
  const Vec2 before = std::exchange(pointer_, Input::Get().PointerPosition());
  if (isHeld_ && initialPinchDistance_ == 0) targetPosition_ += (ToWorld(before) - ToWorld(pointer_)) * dragSpeed;
}

void CityCameraController::Pinch() {
  const std::vector<Touch>& touches = Input::Get().Touches();
  if (!isHeld_ || touches.size() != 2) {
    initialPinchDistance_ = 0;
    return;
  }
  const float distance = (touches[0].position - touches[1].position).Length();
  if (initialPinchDistance_ == 0) {
    initialPinchDistance_ = std::max(distance, 1.0f);
    initialOrthoSize_ = size_;
    targetPosition_ = position_;
    return;
  }
  // How strongly the city's view zooms for each unit by which two fingers move apart or together.
  constexpr float perUnit = 0.015f;
  const float old = size_;
  Zoom(initialOrthoSize_ + (initialPinchDistance_ - distance) * zoomSpeed * perUnit);
  // Moves the view so that the point between the two fingers stays between them while they zoom.
  const Vec2 middle = ToWorld((touches[0].position + touches[1].position) / 2);
  targetPosition_ += (middle - position_) * ((old - size_) / old);
}

}  // namespace veloria
