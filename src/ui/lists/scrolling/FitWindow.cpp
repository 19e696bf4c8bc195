/*
 * Changes a window's height by the gap between its scroll view and the content, whose height is
 * first clamped to 120 to 600.
 */
#include "ui/lists/scrolling/FitWindow.h"

#include "engine/Object.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollRect.h"

namespace veloria {

void FitWindow(Object& window, ScrollRect& rules) {
  constexpr float lowest = 120, highest = 600;
  LayoutNow(window);
  // With content 900 high and a scroll view 200 high, 900 is clamped to 600 and the window grows
  // by 400.
  const float missing = std::clamp(rules.content->Size().y, lowest, highest) - rules.GetObject().Size().y;
  window.SetSize(window.Size() + Vec2{0, missing});
  rules.SetVerticalNormalizedPosition(1);
}

}  // namespace veloria
