#pragma once

#include "engine/Component.h"

namespace veloria {

// A strip with several choices that the player can move. When a choice comes close to the object `zero`, the strip
// glides on until this choice rests exactly there.
class CustomScroller : public Component {
 public:
  static inline Ref<CustomScroller> instance;

  // One object for each choice on the strip. Its position shows how far the choice is from the point where the selected
  // one rests.
  std::vector<Ref<Object>> gameModesTransform;
  // For each choice, the position of the whole strip at which this choice is selected.
  std::vector<Vec3> gameModesPositions;
  // How far each choice on the strip was from the object `zero` when this was last measured.
  std::vector<float> distances;
  Ref<Object> zero;  // marks the point where the selected choice comes to rest
  Vec3 targetPos;
  Ref<Object> targetName;  // the choice on the strip that is gliding to the object `zero`
  float speed = 5;         // how fast the strip glides until the selected choice rests at the object `zero`

  float Distance(int index) const;
  void MakeDistances();
  void MoveToTarget(Vec3 target);

  void Update() override;
  static void Describe(Type& type);
};

}  // namespace veloria
