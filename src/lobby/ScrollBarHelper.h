#pragma once

#include "engine/ui/ScrollRect.h"

namespace veloria {

// A scrolling view that also tells when it is dragged.
class ScrollBarHelper : public ScrollRect {
 public:
  Event<> onBeginDrag;
  Event<> onEndDrag;
  Event<> onScroll;  // each step of a drag, not the wheel

  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  static void Describe(Type& type);
};

}  // namespace veloria
