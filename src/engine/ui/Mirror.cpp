#include "engine/ui/Mirror.h"

namespace veloria {

VELORIA_COMPONENT(Mirror)

void Mirror::OnLanguage() {
  if (isTurned_ == !IsRightToLeft()) return;
  isTurned_ = !isTurned_;
  Object& object = GetObject();
  if (turnsPlace) {
    const Vec2 min = object.AnchorMin();
    const Vec2 max = object.AnchorMax();
    const Vec2 position = object.AnchoredPosition();
    object.SetAnchors({1 - max.x, min.y}, {1 - min.x, max.y});
    object.SetPivot({1 - object.Pivot().x, object.Pivot().y});
    object.SetAnchoredPosition({-position.x, position.y});
  }
  if (turnsPicture) object.SetLocalScale(object.LocalScale() * Vec3(-1, 1, 1));
}

}  // namespace veloria
