#include "engine/ui/Translation.h"

#include "engine/draw/Persian.h"
#include "engine/draw/Text.h"

namespace veloria {

VELORIA_COMPONENT(Translation)

void Translation::Describe(Type& type) {
  type.Field("fa", &Translation::fa);
  type.Field("en", &Translation::en);
}

void Translation::OnLanguage() {
  written_ = PresentLanguage();
  isWritten_ = true;
  const std::string& present = written_ == Language::Persian ? fa : en;
  Text& text = GetObject().Get<Text>();
  text.text = dynamic_cast<RtlText*>(&text) ? present : ShapePersian(present);
}

// What code has written meanwhile stands, unless it is in the other language.
void Translation::Awake() {
  if (!isWritten_ || written_ != PresentLanguage()) OnLanguage();
}

}  // namespace veloria
