/*
 * Extends the scroll view with events for the start, the steps and the end of a drag.
 */
#include "lobby/ScrollBarHelper.h"

namespace veloria {

VELORIA_COMPONENT(ScrollBarHelper)

void ScrollBarHelper::Describe(Type& type) {
  // Keeps the scroll view's own fields, which this description would otherwise leave out.
  ScrollRect::Describe(type);
  type.Field("onBeginDrag", &ScrollBarHelper::onBeginDrag);
  type.Field("onEndDrag", &ScrollBarHelper::onEndDrag);
  type.Field("onScroll", &ScrollBarHelper::onScroll);
}

void ScrollBarHelper::OnBeginDrag(const PointerEvent& event) {
  ScrollRect::OnBeginDrag(event);
  onBeginDrag.Invoke();
}

void ScrollBarHelper::OnDrag(const PointerEvent& event) {
  ScrollRect::OnDrag(event);
  // Raised after the base class has handled the step, so listeners find the view already updated.
  onScroll.Invoke();
}

void ScrollBarHelper::OnEndDrag(const PointerEvent& event) {
  ScrollRect::OnEndDrag(event);
  onEndDrag.Invoke();
}

}  // namespace veloria
