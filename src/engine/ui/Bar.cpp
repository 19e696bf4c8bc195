/*
 * Keeps a value within its range and shows it by stretching the filled part between two anchors,
 * which are fractions of the parent's width.
 */
#include "engine/ui/Bar.h"

#include <algorithm>

#include "engine/Describe.h"
#include "engine/draw/Text.h"

namespace veloria {

VELORIA_COMPONENT(Bar)

void Bar::Describe(Type& type) {
  VELORIA_FIELDS(Bar, minimum, maximum, value_, isTimeline, fillInk);
  VELORIA_OPTIONAL_FIELDS(Bar, fill_, label_);
}

float Bar::Part() const { return maximum > minimum ? Clamp01((value_ - minimum) / (maximum - minimum)) : 0; }

void Bar::Set(float value) {
  // The inner max keeps the bounds in order, which clamp requires; if maximum lies below minimum,
  // the value becomes minimum.
  value_ = std::clamp(value, minimum, std::max(minimum, maximum));
  Show();
}

void Bar::Show() {
  if (!fill_) return;
  // Shows a small value as a dot, because a bar that is shorter than high would look like a mistake.
  const Vec2 room = fill_->Parent()->Size();
  // In a room of 100 by 10, least is 0.1, so a part of 0.005 still fills a tenth.
  const float least = Part() > 0 && room.x > room.y ? room.y / room.x : 0;
  const float start = FromRight() ? 1.0f : 0.0f;
  const float end = std::abs(start - std::max(Part(), least));
  fill_->SetAnchors({std::min(start, end), 0}, {std::max(start, end), 1});
  fill_->SetSizeDelta({});
  fill_->SetAnchoredPosition({});
  if (!label_ || fillInk.a == 0) return;
  const Rect label = label_->GetObject().LocalRect();
  // Converts a fraction of the bar into the label's coordinates, taking both to have the same
  // centre.
  const auto place = [&](float part) { return label.x + label.width / 2 + (part - 0.5f) * room.x; };
  label_->ground = {place(std::min(start, end)), place(std::max(start, end)), fillInk};
}

}  // namespace veloria
