/*
 * Keeps an on/off state, with up to two objects that show it, and flips it on a tap.
 */
#include "engine/ui/Toggle.h"

#include "engine/Describe.h"
#include "engine/ui/Button.h"

namespace veloria {

VELORIA_COMPONENT(Toggle)

void Toggle::Describe(Type& type) {
  VELORIA_FIELDS(Toggle, interactable, changed, isOn_);
  VELORIA_OPTIONAL_FIELDS(Toggle, on_, off_);
}

void Toggle::SetSilently(bool isOn) {
  isOn_ = isOn;
  if (on_) on_->SetActive(isOn);
  if (off_) off_->SetActive(!isOn);
}

void Toggle::Set(bool isOn) {
  if (isOn == isOn_) return;
  // The state and objects change before the event, so listeners already see the new state.
  SetSilently(isOn);
  changed.Invoke(isOn);
}

void Toggle::OnTap(const PointerEvent&) {
  if (!interactable) return;
  Set(!isOn_);
  if (Button::anyTap) Button::anyTap();
}

}  // namespace veloria
