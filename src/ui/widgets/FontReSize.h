#pragma once

#include "engine/Component.h"
#include "engine/Describe.h"

namespace veloria {

// Adapts the width of a text's box to the length of the text, whenever the text changes.
class FontReSize : public Component {
 public:
  void CheckFontLen();
  static void Describe(Type& type) { VELORIA_OPERATIONS(FontReSize, CheckFontLen); }
};

}  // namespace veloria
