#pragma once

#include "engine/Component.h"

namespace veloria {

// A strip with several choices that the player can move. When a choice comes close to the object `zero`, the strip
// glides on until this choice rests exactly there.
class CustomScroller : public Component {
 public:
  static inline Ref<CustomScroller> instance;

  // One object for each choice on the strip. It shows how far the choice is from the point where the selected one
  // rests.
  std::vector<Ref<Object>> gameModesTransform;
  // For each choice, the position of the whole strip at which this choice is selected.
  std::vector<Vec3> gameModesPositions;
  std::vector<float> distances;  // for each choice, its last distance from the point where the selected one rests
  Ref<Object> zero;              // the object at the point where the selected choice comes to rest
  Vec3 targetPos;
  Ref<Object> targetName;  // the choice to which the strip is gliding
  float speed = 5;         // how fast the strip moves to its resting position

  float Distance(int index) const;
  void MakeDistances();
  void MoveToTarget(Vec3 target);

  void Awake() override { instance = this; }
  void Update() override;
  static void Describe(Type& type);
};

}  // namespace veloria
