#pragma once

#include "engine/Component.h"

namespace veloria {

// Lets its object glide to a resting place as soon as a marker has come close to a reference point, so that a strip of
// choices comes to rest on one of them.
class CustomScroller : public Component {
 public:
  static inline Ref<CustomScroller> instance;

  std::vector<Ref<Object>> gameModesTransform;  // the markers
  std::vector<Vec3> gameModesPositions;         // the object's resting place for each marker, in its parent
  std::vector<float> distances;                 // the last measured distance of each marker from the reference point
  Ref<Object> zero;                             // the reference point
  Vec3 targetPos;
  Ref<Object> targetName;  // the marker that has chosen the present resting place
  float speed = 5;         // the part of the way that the object goes in a second

  float Distance(int index) const;
  void MakeDistances();
  void MoveToTarget(Vec3 target);

  void Awake() override { instance = this; }
  void Update() override;
  static void Describe(Type& type);
};

}  // namespace veloria
