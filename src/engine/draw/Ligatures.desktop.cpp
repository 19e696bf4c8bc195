/*
 * Lets HarfBuzz shape the characters with the given font, and takes them for one emoji if a single
 * glyph is left.
 */
#include "engine/draw/Ligatures.h"

#include <hb.h>

namespace veloria {

Ligatures::Ligatures(const std::string& fontFile) {
  hb_blob_t* file = hb_blob_create_from_file(fontFile.c_str());
  hb_face_t* face = hb_face_create(file, 0);
  font_ = {hb_font_create(face), hb_font_destroy};
  // The font keeps its own reference to the face, and the face to the file, so both can be
  // released here.
  hb_face_destroy(face);
  hb_blob_destroy(file);
}

std::uint16_t Ligatures::Find(std::u32string_view characters) const {
  const std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> buffer(hb_buffer_create(), hb_buffer_destroy);
  hb_buffer_set_direction(buffer.get(), HB_DIRECTION_LTR);
  hb_buffer_set_flags(buffer.get(), HB_BUFFER_FLAG_REMOVE_DEFAULT_IGNORABLES);
  for (const char32_t character : characters) hb_buffer_add(buffer.get(), character, 0);
  hb_buffer_set_content_type(buffer.get(), HB_BUFFER_CONTENT_TYPE_UNICODE);
  hb_shape(font_.get(), buffer.get(), nullptr, 0);
  unsigned count = 0;
  const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer.get(), &count);
  // After shaping, `codepoint` holds a glyph number instead of a character.
  return count == 1 ? static_cast<std::uint16_t>(glyphs[0].codepoint) : 0;
}

}  // namespace veloria
