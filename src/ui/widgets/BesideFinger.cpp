#include "ui/widgets/BesideFinger.h"

#include "engine/Describe.h"
#include "engine/input/Input.h"
#include "engine/ui/Layout.h"

namespace veloria {

VELORIA_COMPONENT(BesideFinger)

void BesideFinger::Describe(Type& type) { VELORIA_FIELDS(BesideFinger, keys); }

void BesideFinger::Place() {
  constexpr float room = 40;
  Object& panel = GetObject();
  const Vec2 place = panel.AnchoredPosition() + Vec2{0, std::exchange(shift_, 0)};
  panel.SetAnchoredPosition(place);
  // Gives the panel its full size before it is measured, because it is still growing while the window opens.
  panel.SetLocalScale(1);
  LayoutNow(panel);
  const Vec2 finger = Input::Get().PointerPosition();
  for (const Ref<Object>& key : keys) {
    const Rect rect = key->WorldRect();
    const float top = rect.y + rect.height + room;
    const bool isUnder =
        finger.x >= rect.x && finger.x <= rect.x + rect.width && finger.y >= rect.y - room && finger.y <= top;
    if (key->IsShown() && isUnder) shift_ = top - finger.y;
  }
  panel.SetAnchoredPosition(place - Vec2{0, shift_});
}

}  // namespace veloria
