/*
 * Flips an object left to right when the reading direction changes; each step undoes itself when
 * repeated, so the same code also turns it back.
 */
#include "engine/ui/Mirror.h"

#include "engine/draw/Box.h"
#include "engine/draw/Group.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

namespace veloria {

VELORIA_COMPONENT(Mirror)

namespace {

void TurnPlace(Object& object) {
  const Vec2 min = object.AnchorMin();
  const Vec2 max = object.AnchorMax();
  const Vec2 position = object.AnchoredPosition();
  // The edges trade roles so that the minimum stays the smaller one: anchors from 0 to 0.3 become
  // 0.7 to 1.
  object.SetAnchors({1 - max.x, min.y}, {1 - min.x, max.y});
  object.SetPivot({1 - object.Pivot().x, object.Pivot().y});
  object.SetAnchoredPosition({-position.x, position.y});
}

}  // namespace

void Mirror::OnLanguage() {
  // `Awake` and a language change can both lead here, and without this check a second call would
  // undo the first.
  if (isTurned_ == !IsRightToLeft()) return;
  isTurned_ = !isTurned_;
  Object& object = GetObject();
  if (turnsPlace) TurnPlace(object);
  if (turnsPicture) {
    if (Image* image = object.Find<Image>()) image->isMirrored = !image->isMirrored;
    if (Box* box = object.Find<Box>()) {
      std::swap(box->radius.topLeft, box->radius.topRight);
      std::swap(box->radius.bottomLeft, box->radius.bottomRight);
    }
    if (Mask* mask = object.Find<Mask>()) std::swap(mask->fade.low, mask->fade.high);
  }
  Text* text = object.Find<Text>();
  if (text && (text->align == Align::Left || text->align == Align::Right)) {
    text->align = text->align == Align::Left ? Align::Right : Align::Left;
  }
}

}  // namespace veloria
