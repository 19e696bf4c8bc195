#pragma once

#include "engine/Component.h"

namespace veloria {

// Makes a text's box wider for longer texts, whenever the text changes.
class FontReSize : public Component {
 public:
  void CheckFontLen();
  static void Describe(Type& type) { type.Operation("CheckFontLen", &FontReSize::CheckFontLen); }
};

}  // namespace veloria
