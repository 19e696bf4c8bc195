/*
 * Reads card sprites that are written as one text, a colour and a picture's name joined by a
 * colon.
 */
#include "services/packs/ShopItems.h"

#include "base/Error.h"

namespace veloria {

namespace {

template <typename Colour>
void ReadMarked(const FieldContext& context, const std::string* text, Colour& colour, Picture& picture) {
  // Without a text, both values stay as they were.
  if (!text) return;
  // Only the first colon separates, so in "a:b:c" the colour is "a" and the picture "b:c".
  const std::size_t colon = text->find(':');
  if (colon == std::string::npos) context.Fail("\"" + *text + "\" needs a colour, a colon and a picture");
  colour = FromName<Colour>(text->substr(0, colon));
  const std::string name = text->substr(colon + 1);
  ReadField(context, &name, picture);
}

}  // namespace

void ReadField(const FieldContext& context, const std::string* text, KhalSprite& value) {
  ReadMarked(context, text, value.khalType, value.khalSprite);
}

void ReadField(const FieldContext& context, const std::string* text, UnoColorSprite& value) {
  ReadMarked(context, text, value.unoColorType, value.unoSprite);
}

}  // namespace veloria
