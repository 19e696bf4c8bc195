/*
 * Turns a press or drag along the track into a value, and keeps the knob at the bar's end.
 */
#include "engine/ui/Slider.h"

#include "engine/Describe.h"

namespace veloria {

VELORIA_COMPONENT(Slider)

void Slider::Describe(Type& type) {
  Bar::Describe(type);
  VELORIA_FIELDS(Slider, interactable, isWhole, changed);
  VELORIA_OPTIONAL_FIELDS(Slider, knob_);
}

void Slider::Set(float value) {
  const float old = value_;
  SetSilently(value);
  // Compares what was stored after rounding: with `isWhole`, going from 3 to 3.2 raises no event.
  if (value_ != old) changed.Invoke(value_);
}

void Slider::Show() {
  Bar::Show();
  if (!knob_) return;
  knob_->SetAnchors({End(), 0.5f}, {End(), 0.5f});
  knob_->SetAnchoredPosition({});
}

void Slider::Follow(Vec2 position) {
  if (!interactable) return;
  const Object& track = knob_ ? *knob_->Parent() : GetObject();
  const Rect rect = track.LocalRect();
  const float x = (track.WorldMatrix().Inverse() * Vec3(position)).x;
  // The lower limit of 1 prevents a division by zero on an empty track.
  const float part = Clamp01((x - rect.x) / std::max(rect.width, 1.0f));
  Set(Lerp(minimum, maximum, FromRight() ? 1 - part : part));
}

}  // namespace veloria
