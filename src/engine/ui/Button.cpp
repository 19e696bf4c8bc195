/*
 * Passes presses and taps on to listeners and derives the button's look from its state. The
 * pointer methods only record whether and when the button was pressed or released; Join then works
 * out the depth from the time that has passed and applies it. Looks are saved before they are
 * changed, and a saved look also serves as the sign that the change is in effect.
 */
#include "engine/ui/Button.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/Text.h"

namespace veloria {

VELORIA_COMPONENT(Button)

namespace {

constexpr float pressSeconds = 0.08f;
constexpr float releaseSeconds = 0.14f;
constexpr float pressDepth = 5;
constexpr Color pressTint{0.93f, 0.91f, 0.9f};

}  // namespace

void Button::Describe(Type& type) { VELORIA_FIELDS(Button, interactable, leadsBack, tap, press); }

void Button::OnPress(const PointerEvent&) {
  if (!interactable) return;
  isPressed_ = true;
  changedAt_ = Time::SinceStart();
  press.Invoke();
}

void Button::OnRelease(const PointerEvent&) {
  // A release counts only after an accepted press, so one that follows OnDisable or a press on an
  // unusable button starts no movement.
  if (!std::exchange(isPressed_, false)) return;
  changedAt_ = Time::SinceStart();
}

void Button::OnTap(const PointerEvent&) {
  if (!interactable) return;
  tap.Invoke();
  if (anyTap) anyTap();
}

void Button::OnDisable() {
  isPressed_ = false;
  // A time far in the past makes Depth give 0, so no movement is left over when the button is
  // shown again.
  changedAt_ = -1e9;
  ShowPressed(0);
}

// How far the button is pressed down, from 0 to 1.
float Button::Depth() const {
  const auto since = static_cast<float>(Time::SinceStart() - changedAt_);
  // The squares make both movements start fast and end slowly: 0.04 seconds after a press the
  // depth is 0.75, and 0.07 seconds after a release it is 0.25.
  const float left = 1 - Clamp01(since / (isPressed_ ? pressSeconds : releaseSeconds));
  return isPressed_ ? 1 - left * left : left * left;
}

void Button::Join(DrawOrder& order) {
  // usable_ holds a look exactly while the button is shown as unusable, so this is true only when
  // interactable has changed since.
  if (interactable != !usable_) {
    // A tap may disable the button while it is still moving up again, so the movement is ended before the button turns
    // pale.
    ShowPressed(0);
    ShowUsable(interactable);
  }
  const float depth = Depth();
  // Depth 0 must still be passed on once while raised_ is set, because that call restores the
  // look.
  if (depth > 0 || raised_) ShowPressed(depth);
  if (depth > 0) order.state.place.origin = order.state.place * Vec3(0, -pressDepth * depth);
}

void Button::ShowPressed(float depth) {
  Graphic* face = GetObject().Find<Graphic>();
  if (!face || (depth == 0 && !raised_)) return;
  Box* box = dynamic_cast<Box*>(face);
  // Saved only at the first step, or the already darkened colour would be darkened again.
  if (!raised_) raised_ = Look{face->color, box ? box->lip : 0};
  face->color = raised_->tint * Lerp(Color{}, pressTint, depth);
  if (box) box->lip = std::max(0.0f, raised_->lip - pressDepth * depth);
  if (depth == 0) raised_.reset();
}

void Button::ShowUsable(bool isUsable) {
  Box* box = GetObject().Find<Box>();
  if (isUsable) {
    for (const auto& [graphic, color] : usable_->colors) {
      if (graphic) graphic->color = color;
    }
    if (box) {
      box->fill = usable_->fill;
      box->border = usable_->border;
      box->lip = usable_->lip;
      box->gloss = usable_->gloss;
      box->shadow = usable_->shadow;
    }
    usable_.reset();
    return;
  }
  usable_ = UsableLook();
  if (box) {
    usable_->fill = std::exchange(box->fill, Color::Hex(0x1A2350));
    usable_->border = std::exchange(box->border, Color::Hex(0x2F3B74));
    usable_->lip = std::exchange(box->lip, 0.0f);
    usable_->gloss = std::exchange(box->gloss, 0.0f);
    usable_->shadow = std::exchange(box->shadow, {});
  }
  for (Graphic* graphic : GetObject().AllBelow<Graphic>()) {
    // The box's own look was saved and changed above.
    if (graphic == box) continue;
    usable_->colors.emplace_back(graphic, graphic->color);
    // When a button is disabled, its texts and coloured symbols become pale, and its other pictures become darker.
    const Color ink = graphic->color;
    const bool isWritten = dynamic_cast<Text*>(graphic) || ink.WithAlpha(1) != Color();
    graphic->color = isWritten ? Color::Hex(0x7F8ABA).WithAlpha(ink.a) : ink * Color{0.55f, 0.6f, 0.75f, 0.7f};
  }
}

}  // namespace veloria
