#pragma once

#include "ui/scroll/SnapScrollHelper.h"

namespace veloria {

// The carousel. It begins at its first card each time it is shown, and moves on by itself. It follows its own order,
// even if the player has dragged another card into the middle. Cards beside the middle are darkened by their "shade".
class CinemaSnapScroll : public SnapScrollHelper {
 public:
  static inline Ref<CinemaSnapScroll> Instance;
  float autoSnapWait = 3;  // in seconds on each card

  void Awake() override;
  void OnEnable() override;
  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  Routine Advance();
};

}  // namespace veloria
