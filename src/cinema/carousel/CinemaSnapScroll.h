#pragma once

#include "ui/scroll/SnapScrollHelper.h"

namespace veloria {

// The carousel: begins at its first card each time it is shown, and goes on by itself. It keeps to its own order,
// whatever card the player has dragged into the middle. Cards beside the middle lie in their "shade".
class CinemaSnapScroll : public SnapScrollHelper {
 public:
  static inline Ref<CinemaSnapScroll> Instance;
  float autoSnapWait = 3;  // seconds on each card

  void Awake() override;
  void OnEnable() override;
  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  Routine Advance();
};

}  // namespace veloria
