/*
 * Replaces the label's text with what UIManager::SetNut makes of it, once at Start.
 */
#include "ui/widgets/NumberString.h"

#include "engine/draw/Text.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(NumberString)

void NumberString::SetNut() {
  Text& label = GetObject().Get<Text>();
  label.text = UIManager::SetNut(label.text);
}

}  // namespace veloria
