#pragma once

#include "engine/Component.h"

namespace veloria {

// Moves a strip of choices so that it always comes to rest on one of them. Each choice has a marker. The strip glides
// to the resting position of the marker that has come close to a reference point.
class CustomScroller : public Component {
 public:
  static inline Ref<CustomScroller> instance;

  std::vector<Ref<Object>> gameModesTransform;  // the markers
  // For each marker, the position at which the strip rests, relative to its parent.
  std::vector<Vec3> gameModesPositions;
  std::vector<float> distances;  // the last measured distance of each marker from the reference point
  Ref<Object> zero;              // the reference point
  Vec3 targetPos;
  Ref<Object> targetName;  // the marker to whose resting position the strip is moving
  float speed = 5;         // how fast the strip moves to its resting position

  float Distance(int index) const;
  void MakeDistances();
  void MoveToTarget(Vec3 target);

  void Awake() override { instance = this; }
  void Update() override;
  static void Describe(Type& type);
};

}  // namespace veloria
