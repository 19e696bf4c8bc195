/*
 * Keeps a number of drifting clouds as copies of randomly chosen objects. `Start` fills the list
 * through `RefreshClouds`, and `Update` then moves each cloud by its own speed along the shared
 * direction. Positions and speeds are counted in widths of a grid cell, and are converted to the
 * parent's coordinates only when a cloud is placed.
 */
#include "city/world/CloudController.h"

#include "base/Log.h"
#include "city/world/GridManager.h"
#include "engine/Describe.h"
#include "engine/World.h"

namespace veloria {

VELORIA_COMPONENT(CloudController)

namespace {

// Moves a cloud on. A cloud that leaves the city at one side comes back at the other.
float Wrap(float place, float step, float low, float high) {
  // The sign of the step matters: a cloud beyond one edge that is moving back inwards must not be
  // thrown to the other side.
  if (step > 0 && place > high) return low;
  if (step < 0 && place < low) return high;
  return place;
}

}  // namespace

void CloudController::Describe(Type& type) {
  VELORIA_FIELDS(CloudController, cloudPrefabs, intensity, maxCloudCount, spawnAreaMin, spawnAreaMax, minScale,
                 maxScale, direction, speedRange);
}

void CloudController::Start() {
  // `AddCloud` picks from this list, so it needs at least one entry.
  if (!cloudPrefabs.empty()) return RefreshClouds();
  log::Warning("There are no clouds to draw from");
  SetEnabled(false);
}

void CloudController::RefreshClouds() {
  // With an intensity of 0.5 and a maximum of 20 this gives 10 clouds. Clouds that already drift
  // are kept; only the difference is added, or removed from the end of the list.
  const auto count = static_cast<std::size_t>(std::lrint(intensity * static_cast<float>(maxCloudCount)));
  while (clouds_.size() < count) AddCloud();
  while (clouds_.size() > count) {
    if (clouds_.back().transform) clouds_.back().transform->Destroy();
    clouds_.pop_back();
  }
}

void CloudController::AddCloud() {
  Random& random = World::Get().random;
  const Ref<Object>& prefab =
      cloudPrefabs[static_cast<std::size_t>(random.Range(0, static_cast<int>(cloudPrefabs.size())))];
  Object& cloud = Object::Copy(*prefab, &GetObject());
  cloud.name = "Cloud";
  cloud.SetAnchoredPosition(
      Vec2{random.Range(spawnAreaMin.x, spawnAreaMax.x), random.Range(spawnAreaMin.y, spawnAreaMax.y)} *
      GridManager::cellSize.x);
  cloud.SetLocalScale(random.Range(minScale, maxScale));
  cloud.SetActive(true);
  clouds_.push_back({cloud, random.Range(speedRange.x, speedRange.y)});
}

void CloudController::Update() {
  const float length = direction.Length();
  // Without a direction the clouds stand still, and the division below would be by zero.
  if (length == 0) return;
  for (const Cloud& cloud : clouds_) {
    // Dividing by the length makes the speed independent of how long `direction` is.
    const Vec2 step = direction / length * (cloud.speed * Time::DeltaTime());
    const Vec2 place = cloud.transform->AnchoredPosition() / GridManager::cellSize.x + step;
    cloud.transform->SetAnchoredPosition(Vec2{Wrap(place.x, step.x, spawnAreaMin.x, spawnAreaMax.x),
                                              Wrap(place.y, step.y, spawnAreaMin.y, spawnAreaMax.y)} *
                                         GridManager::cellSize.x);
  }
}

}  // namespace veloria
