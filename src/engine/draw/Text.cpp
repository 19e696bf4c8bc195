#include "engine/draw/Text.h"

namespace veloria {

VELORIA_COMPONENT(Text)
VELORIA_COMPONENT(RtlText)

float Text::PreferredWidth(std::string_view other) const { return static_cast<float>(other.size()) * fontSize / 2; }
float Text::PreferredHeight(std::string_view) const { return fontSize * lineHeight; }
std::string Text::LinkAt(Vec2) const { return {}; }
Vec2 Text::CaretAt(std::size_t) const { return {}; }
std::size_t Text::IndexAt(Vec2) const { return 0; }
void Text::Draw(Painter&) {}

void Text::Describe(Type& type) {
  Graphic::Describe(type);
  type.Field("text", &Text::text);
  type.Field("fontSize", &Text::fontSize);
  type.Field("font", &Text::font);
  type.Field("align", &Text::align);
  type.Field("verticalAlign", &Text::verticalAlign);
  type.Field("wraps", &Text::wraps);
  type.Field("smallestSize", &Text::smallestSize);
  type.Field("lineHeight", &Text::lineHeight);
  type.Field("hasTags", &Text::hasTags);
  type.Field("raise", &Text::raise);
  type.Field("raiseColor", &Text::raiseColor);
}

}  // namespace veloria
