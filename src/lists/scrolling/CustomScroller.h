#pragma once

#include "engine/Component.h"

namespace veloria {

// Glides its object to the resting place of the marker that has come close to a reference point, so that a strip of
// choices comes to rest on one of them.
class CustomScroller : public Component {
 public:
  static inline Ref<CustomScroller> instance;

  std::vector<Ref<Object>> gameModesTransform;  // the markers
  std::vector<Vec3> gameModesPositions;         // the object's local place for each of them
  std::vector<float> distances;                 // of each marker from the reference point, as last measured
  Ref<Object> zero;                             // the reference point
  Vec3 targetPos;
  Ref<Object> targetName;  // the marker that chose the target
  float speed = 5;         // the part of the way that it goes in a second

  float Distance(int index) const;
  void MakeDistances();
  void MoveToTarget(Vec3 target);

  void Awake() override { instance = this; }
  void Update() override;
  static void Describe(Type& type);
};

}  // namespace veloria
