#pragma once

#include "engine/Component.h"

namespace veloria {

// Adapts the width of a text's box to the length of the text, whenever the text changes.
class FontReSize : public Component {
 public:
  void CheckFontLen();
  static void Describe(Type& type) { type.Operation("CheckFontLen", &FontReSize::CheckFontLen); }
};

}  // namespace veloria
