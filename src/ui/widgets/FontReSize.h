#pragma once

#include "engine/Component.h"

namespace veloria {

// Widens a text's box by the length of the text, each time anew.
class FontReSize : public Component {
 public:
  void CheckFontLen();
  static void Describe(Type& type) { type.Operation("CheckFontLen", &FontReSize::CheckFontLen); }
};

}  // namespace veloria
