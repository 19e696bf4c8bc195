#pragma once

#include "ui/lists/scrolling/SnapScrollHelper.h"

namespace veloria {

// The carousel at the top of the cinema's page: a row of cards that moves on to the next card every few seconds. It
// starts with the first card whenever the page is opened. Cards at the sides are darkened.
class CinemaSnapScroll : public SnapScrollHelper {
 public:
  static inline Ref<CinemaSnapScroll> instance;
  float autoSnapWait = 3;  // how long each card of the cinema's carousel stays in the middle, in seconds

  void OnEnable() override;
  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  Routine Advance();
};

}  // namespace veloria
