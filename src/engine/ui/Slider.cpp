#include "engine/ui/Slider.h"

namespace veloria {

VELORIA_COMPONENT(Slider)

void Slider::Describe(Type& type) {
  type.Field("interactable", &Slider::interactable);
  type.Field("minimum", &Slider::minimum);
  type.Field("maximum", &Slider::maximum);
  type.Field("isWhole", &Slider::isWhole);
  type.Field("changed", &Slider::changed);
  type.Field("value", &Slider::value_);
  type.OptionalField("bar", &Slider::bar_);
  type.OptionalField("knob", &Slider::knob_);
}

void Slider::SetSilently(float value) {
  value_ = std::clamp(isWhole ? std::round(value) : value, minimum, std::max(minimum, maximum));
  const float part = maximum > minimum ? (value_ - minimum) / (maximum - minimum) : 0;
  const float end = IsRightToLeft() ? 1 - part : part;
  if (bar_) {
    const float start = IsRightToLeft() ? 1.0f : 0.0f;
    bar_->SetAnchors({std::min(start, end), 0}, {std::max(start, end), 1});
    bar_->SetSizeDelta({});
    bar_->SetAnchoredPosition({});
  }
  if (knob_) {
    knob_->SetAnchors({end, 0.5f}, {end, 0.5f});
    knob_->SetAnchoredPosition({});
  }
}

void Slider::Set(float value) {
  const float old = value_;
  SetSilently(value);
  if (value_ != old) changed.Invoke(value_);
}

void Slider::Follow(Vec2 position) {
  if (!interactable || !knob_) return;
  const Object& track = *knob_->Parent();
  const Rect rect = track.LocalRect();
  const float x = (track.WorldMatrix().Inverse() * Vec3(position)).x;
  const float part = Clamp01((x - rect.x) / std::max(rect.width, 1.0f));
  Set(Lerp(minimum, maximum, IsRightToLeft() ? 1 - part : part));
}

}  // namespace veloria
