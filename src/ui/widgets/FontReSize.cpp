/*
 * Adds width to the text's box by its length in UTF-16 units, where a surrogate pair counts as two
 * letters.
 */
#include "ui/widgets/FontReSize.h"

#include "base/Unicode.h"
#include "engine/draw/Text.h"

namespace veloria {

VELORIA_COMPONENT(FontReSize)

void FontReSize::CheckFontLen() {
  constexpr float widthOfLetter = 5;
  Object& object = GetObject();
  const auto letters = static_cast<float>(Utf16Length(object.Get<Text>().text));
  object.SetSize(object.Size() + Vec2{widthOfLetter * letters, 0});
}

}  // namespace veloria
