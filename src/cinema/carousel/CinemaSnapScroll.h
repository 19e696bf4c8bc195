#pragma once

#include "ui/scroll/SnapScrollHelper.h"

namespace veloria {

// The carousel of the cinema. It begins at its first card each time it is shown, and moves on to the next card by
// itself. It keeps to this order even if the player has dragged another card into the middle. The cards beside the
// middle are darkened by their object "shade".
class CinemaSnapScroll : public SnapScrollHelper {
 public:
  static inline Ref<CinemaSnapScroll> Instance;
  float autoSnapWait = 3;  // how long each card stays in the middle, in seconds

  void Awake() override;
  void OnEnable() override;
  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  Routine Advance();
};

}  // namespace veloria
