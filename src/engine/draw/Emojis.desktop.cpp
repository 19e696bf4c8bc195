/*
 * Finds, measures and draws emojis from a font of coloured pictures. HarfBuzz joins sequences of
 * several characters into one glyph, while FreeType looks up single characters and loads the
 * pictures. Both open the same file, so the index that `Find` returns from either of them fits
 * `Measure` and `Render`. An index of 0 means that there is no emoji.
 */
#include "engine/draw/Emojis.h"

#include <ft2build.h>
#include <hb.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <cmath>

namespace veloria {

namespace {

constexpr const char* file = "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf";

template <typename T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

Owned<hb_font_t> OpenForJoining() {
  hb_blob_t* const bytes = hb_blob_create_from_file(file);
  hb_face_t* const face = hb_face_create(bytes, 0);
  Owned<hb_font_t> font(hb_font_create(face), hb_font_destroy);
  // The font holds its own reference to the face, and the face one to the bytes, so releasing the
  // font later frees all three.
  hb_face_destroy(face);
  hb_blob_destroy(bytes);
  return font;
}

}  // namespace

// The font holds emojis as pictures of a single size.
struct Emojis::Inside {
  FT_Library library = nullptr;
  FT_Face face = nullptr;  // null if the font isn't installed
  Owned<hb_font_t> joining = OpenForJoining();

  std::uint16_t Join(std::u32string_view characters) const {
    const Owned<hb_buffer_t> buffer(hb_buffer_create(), hb_buffer_destroy);
    hb_buffer_set_direction(buffer.get(), HB_DIRECTION_LTR);
    // Invisible characters that the font didn't use up, such as variation selectors, would
    // otherwise remain as glyphs and spoil the count below.
    hb_buffer_set_flags(buffer.get(), HB_BUFFER_FLAG_REMOVE_DEFAULT_IGNORABLES);
    for (const char32_t character : characters) hb_buffer_add(buffer.get(), character, 0);
    hb_buffer_set_content_type(buffer.get(), HB_BUFFER_CONTENT_TYPE_UNICODE);
    hb_shape(joining.get(), buffer.get(), nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer.get(), &count);
    // A sequence that the font can't join leaves several glyphs, and counts as not found.
    return count == 1 ? static_cast<std::uint16_t>(glyphs[0].codepoint) : 0;
  }
};

Emojis::Emojis() : inside_(std::make_unique<Inside>()) {
  if (FT_Init_FreeType(&inside_->library) || FT_New_Face(inside_->library, file, 0, &inside_->face)) return;
  // Pictures can't be scaled by FreeType, so a stored size must be selected before glyphs are
  // loaded.
  FT_Select_Size(inside_->face, 0);
}

Emojis::~Emojis() {
  // This also frees the face, which belongs to the library.
  if (inside_->library) FT_Done_FreeType(inside_->library);
}

// `characters` must not be empty.
std::uint16_t Emojis::Find(std::u32string_view characters) {
  if (!inside_->face) return 0;
  if (characters.size() > 1) return inside_->Join(characters);
  return static_cast<std::uint16_t>(FT_Get_Char_Index(inside_->face, characters[0]));
}

GlyphMeasures Emojis::Measure(std::uint16_t index) {
  if (FT_Load_Glyph(inside_->face, index, FT_LOAD_COLOR)) return {};
  // The metrics and `y_ppem` are both in 64ths of a pixel, so the measures become fractions of the
  // font size: 7680 / 6400 gives 1.2.
  const float unit = 1.0f / static_cast<float>(inside_->face->available_sizes[0].y_ppem);
  const FT_Glyph_Metrics& metrics = inside_->face->glyph->metrics;
  GlyphMeasures measures;
  measures.advance = static_cast<float>(metrics.horiAdvance) * unit;
  measures.left = static_cast<float>(metrics.horiBearingX) * unit;
  measures.top = static_cast<float>(metrics.horiBearingY) * unit;
  measures.right = measures.left + static_cast<float>(metrics.width) * unit;
  measures.bottom = measures.top - static_cast<float>(metrics.height) * unit;
  return measures;
}

GlyphBitmap Emojis::Render(std::uint16_t index, float size) {
  const FT_Face face = inside_->face;
  GlyphBitmap bitmap;
  if (FT_Load_Glyph(face, index, FT_LOAD_COLOR) || face->glyph->bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) return bitmap;
  const FT_Bitmap& drawn = face->glyph->bitmap;
  // `size` is in pixels, hence the 64: for size 32 and a `y_ppem` of 8192, the scale is 0.25.
  const float scale = size * 64 / static_cast<float>(face->available_sizes[0].y_ppem);
  const auto scaled = [scale](int length) { return static_cast<int>(std::lround(static_cast<float>(length) * scale)); };
  bitmap.isColored = true;
  bitmap.left = scaled(face->glyph->bitmap_left);
  bitmap.top = scaled(face->glyph->bitmap_top);
  bitmap.width = std::max(1, scaled(static_cast<int>(drawn.width)));
  bitmap.height = std::max(1, scaled(static_cast<int>(drawn.rows)));
  // Each pixel of the shrunk emoji is the average of the pixels that it covers.
  const auto range = [](int i, int count, unsigned from) {
    // Neighbouring ranges meet without gaps: 10 pixels shrunk to 4 give 0-2, 2-5, 5-7 and 7-10,
    // with the end excluded. When the emoji is enlarged, `begin + 1` keeps a range from being
    // empty, which would make the area 0.
    const int begin = i * static_cast<int>(from) / count;
    return std::pair(begin, std::max(begin + 1, (i + 1) * static_cast<int>(from) / count));
  };
  for (int y = 0; y < bitmap.height; ++y) {
    const auto [top, bottom] = range(y, bitmap.height, drawn.rows);
    for (int x = 0; x < bitmap.width; ++x) {
      const auto [left, right] = range(x, bitmap.width, drawn.width);
      int sums[4] = {};
      for (int row = top; row < bottom; ++row) {
        // Rows are `pitch` bytes apart, and each pixel has four bytes, so `i % 4` is the channel.
        for (int i = left * 4; i < right * 4; ++i) sums[i % 4] += drawn.buffer[row * drawn.pitch + i];
      }
      const int area = (bottom - top) * (right - left);
      // FreeType stores blue first; the result has red first. Its colours are already multiplied
      // by their opacity, so plain averages don't darken the edges.
      for (const int channel : {2, 1, 0, 3}) bitmap.pixels.push_back(static_cast<std::uint8_t>(sums[channel] / area));
    }
  }
  return bitmap;
}

}  // namespace veloria
