/*
 * Turns characters into glyphs, and glyphs into measures and bitmaps, with FreeType for the font
 * files and Emojis for the rest. A glyph names its font by the place in `faces_`, or by `emojis`,
 * together with its index there. Find picks the glyph, Measure gives its box for size 1, and
 * Render draws it at a real size. Glyph numbers and measures are remembered, but bitmaps are made
 * anew at each call. Two shapes are corrected on the way: the dots of pe and the Persian zero.
 */
#include "engine/draw/Fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <cmath>
#include <span>
#include <string>
#include <unordered_map>

#include "base/Error.h"

namespace veloria {

namespace {

constexpr const char* folder = "/usr/share/fonts/truetype/noto/";
// For each character the fonts are searched in this order. Noto Sans comes first, so that digits and punctuation look
// the same in English and Persian texts.
constexpr const char* regular[] = {"NotoSans-Regular", "NotoSansArabic-Regular"};
constexpr const char* bold[] = {"NotoSans-Bold", "NotoSansArabic-Bold"};
constexpr const char* others[] = {"NotoSansSymbols-Regular", "NotoSansSymbols2-Regular", "NotoSansMath-Regular"};

std::string PathOf(const char* font) { return std::string(folder) + font + ".ttf"; }

// Whether a glyph is the letter pe, by itself or in one of its joined forms.
bool IsPe(FT_Face face, unsigned index) {
  constexpr char32_t forms[] = {U'\u067E', U'\uFB56', U'\uFB57', U'\uFB58', U'\uFB59'};
  // FreeType gives 0 for a form that the font lacks, so without the check of `index` the glyph for
  // missing characters would pass as pe.
  return index && std::ranges::any_of(forms, [&](char32_t form) { return FT_Get_Char_Index(face, form) == index; });
}

// Turns the three dots of the letter pe, which are upside down in Debian's Noto Sans Arabic: the single dot belongs at
// the bottom. A font that has them right is left alone.
void TurnDotsOfPe(FT_Outline& outline) {
  std::vector<std::span<FT_Vector>> dots;
  // All contours share one array of points, and `contours` holds the index of each one's last
  // point, so the next contour begins one after it.
  for (int contour = 0, begin = 0; contour < outline.n_contours; begin = outline.contours[contour++] + 1) {
    const std::span points(outline.points + begin, outline.points + outline.contours[contour] + 1);
    // Only a contour that lies wholly below the baseline counts as a dot; the letter's body
    // reaches above it.
    if (std::ranges::max(points, {}, &FT_Vector::y).y < 0) dots.push_back(points);
  }
  if (dots.size() != 3) return;
  const auto bottom = [](std::span<FT_Vector> dot) { return std::ranges::min(dot, {}, &FT_Vector::y).y; };
  std::ranges::sort(dots, {}, bottom);
  // If the second lowest dot begins above the top of the lowest, the single dot is at the bottom
  // already. With two dots from -400 to -300 and one from -250 to -150, -400 isn't above -300, so
  // they are turned.
  if (bottom(dots[1]) > std::ranges::max(dots[0], {}, &FT_Vector::y).y) return;
  // The box around all dots has to be complete before any point moves.
  FT_Vector least = dots[0][0], most = least;
  for (const auto dot : dots) {
    for (const FT_Vector& point : dot) {
      least = {std::min(least.x, point.x), std::min(least.y, point.y)};
      most = {std::max(most.x, point.x), std::max(most.y, point.y)};
    }
  }
  for (const auto dot : dots) {
    // A half turn about the middle of the box. With y from -400 to -150, the dot from -250 to -150
    // lands at -400 to -300.
    for (FT_Vector& point : dot) point = {least.x + most.x - point.x, least.y + most.y - point.y};
  }
}

// Draws a ring into a bitmap. Its centre is measured from the writing position, in pixels, with y pointing upward.
Fonts::Bitmap DrawRing(Vec2 center, float radius) {
  constexpr float hole = 0.4f;  // the part of the ring's width that is open
  Fonts::Bitmap ring;
  ring.left = static_cast<int>(std::floor(center.x - radius));
  ring.top = static_cast<int>(std::ceil(center.y + radius));
  ring.width = static_cast<int>(std::ceil(center.x + radius)) - ring.left;
  ring.height = ring.top - static_cast<int>(std::floor(center.y - radius));
  for (int y = 0; y < ring.height; ++y) {
    for (int x = 0; x < ring.width; ++x) {
      const Vec2 pixel(static_cast<float>(ring.left + x) + 0.5f, static_cast<float>(ring.top - y) - 0.5f);
      const float outward = (pixel - center).Length() - 0.5f;
      // The ink is the outer disc less the hole, each with an edge one pixel wide. With a radius
      // of 5 the hole's radius is 2: a pixel 3 from the centre gets 1, one at 2 gets 0.5, and one
      // at 1 gets 0.
      const float ink = Clamp01(radius - outward) - Clamp01(radius * hole - outward);
      ring.pixels.insert(ring.pixels.end(), 4, static_cast<std::uint8_t>(std::lround(ink * 255)));
    }
  }
  return ring;
}

// Whether a character is always drawn as a coloured emoji. Older symbols, such as a heart, have the text's colour
// unless the writer asks for an emoji.
bool IsPictureByItself(char32_t character) {
  constexpr char32_t firstOfAll = 0x1F300;
  constexpr char32_t some[][2] = {
      {0x231A, 0x231B},   {0x23E9, 0x23EC},   {0x23F0, 0x23F0},   {0x23F3, 0x23F3},   {0x25FD, 0x25FE},
      {0x2614, 0x2615},   {0x2648, 0x2653},   {0x267F, 0x267F},   {0x2693, 0x2693},   {0x26A1, 0x26A1},
      {0x26AA, 0x26AB},   {0x26BD, 0x26BE},   {0x26C4, 0x26C5},   {0x26CE, 0x26CE},   {0x26D4, 0x26D4},
      {0x26EA, 0x26EA},   {0x26F2, 0x26F3},   {0x26F5, 0x26F5},   {0x26FA, 0x26FA},   {0x26FD, 0x26FD},
      {0x2705, 0x2705},   {0x270A, 0x270B},   {0x2728, 0x2728},   {0x274C, 0x274C},   {0x274E, 0x274E},
      {0x2753, 0x2755},   {0x2757, 0x2757},   {0x2795, 0x2797},   {0x27B0, 0x27B0},   {0x27BF, 0x27BF},
      {0x2B1B, 0x2B1C},   {0x2B50, 0x2B50},   {0x2B55, 0x2B55},   {0x1F004, 0x1F004}, {0x1F0CF, 0x1F0CF},
      {0x1F18E, 0x1F18E}, {0x1F191, 0x1F19A}, {0x1F1E6, 0x1F1FF}, {0x1F201, 0x1F201}, {0x1F21A, 0x1F21A},
      {0x1F22F, 0x1F22F}, {0x1F232, 0x1F236}, {0x1F238, 0x1F23A}, {0x1F250, 0x1F251},
  };
  // The first range has to stay the lowest, because every character before it is turned down
  // without a search.
  return character >= firstOfAll || (character >= some[0][0] && std::ranges::any_of(some, [&](const auto& range) {
                                       return character >= range[0] && character <= range[1];
                                     }));
}

}  // namespace

// A font file with what was already asked of it: `measures` goes by glyph number, `indices` by
// character.
struct Fonts::Face {
  FT_Face face;
  std::unordered_map<std::uint16_t, Measures> measures;
  std::unordered_map<char32_t, std::uint16_t> indices;
};

Fonts& Fonts::Get() {
  static Fonts fonts;
  return fonts;
}

Fonts::Fonts() {
  // The library is never closed, so it is still there when the destructor gives back the faces at
  // the end of the program.
  static FT_Library library = [] {
    FT_Library made = nullptr;
    if (FT_Init_FreeType(&made)) throw Error("FreeType can't start");
    return made;
  }();
  const auto open = [&](const char* name, bool isNeeded) {
    FT_Face face = nullptr;
    if (FT_New_Face(library, PathOf(name).c_str(), 0, &face)) {
      if (isNeeded) throw Error(std::string("the font ") + name + " is missing: install the package fonts-noto-core");
      return;
    }
    faces_.push_back({face, {}, {}});
    const auto number = static_cast<std::uint16_t>(faces_.size() - 1);
    // Comparing pointers is enough, since `name` comes from these same arrays. If every file
    // opens, chain 0 holds the faces 0, 1, 4, 5, 6 and chain 1 holds 2, 3, 4, 5, 6. A missing font
    // of `others` is left out, and the later numbers move down.
    if (name != regular[0] && name != regular[1]) chains_[1].push_back(number);
    if (name != bold[0] && name != bold[1]) chains_[0].push_back(number);
  };
  for (const char* name : regular) open(name, true);
  for (const char* name : bold) open(name, true);
  for (const char* name : others) open(name, false);
}

Fonts::~Fonts() {
  for (const Face& face : faces_) FT_Done_Face(face.face);
}

Glyph Fonts::Find(char32_t character, Font font, bool isPicture) {
  // A phone draws an older symbol as an emoji only if the wish for one comes with it.
  const char32_t wished[] = {character, U'\uFE0F'};
  const auto findEmoji = [&] { return Glyph{emojis, emojis_.Find({wished, isPicture ? 2U : 1U})}; };
  if (isPicture || IsPictureByItself(character)) {
    if (const Glyph emoji = findEmoji(); emoji.index) return emoji;
  }
  const auto& chain = chains_[static_cast<int>(font)];
  for (const std::uint16_t number : chain) {
    if (const std::uint16_t index = FindIn(number, character)) return {number, index};
  }
  // No font file has the character, so even one that isn't usually an emoji may become one.
  // Failing that, glyph 0 of the chain's first font stands for a missing character.
  const Glyph other = findEmoji();
  return other.index ? other : Glyph{chain[0], 0};
}

std::uint16_t Fonts::FindIn(std::uint16_t number, char32_t character) {
  Face& face = faces_[number];
  // A 0 is remembered too, so a font is asked only once for a character that it lacks.
  const auto [entry, isNew] = face.indices.try_emplace(character, std::uint16_t{0});
  if (isNew) entry->second = static_cast<std::uint16_t>(FT_Get_Char_Index(face.face, character));
  return entry->second;
}

const Fonts::Measures& Fonts::Measure(Glyph glyph) {
  // Emojis have to be dealt with first: their number 255 is no place in `faces_`, which the code
  // below and IsPersianZero read. Render does the same.
  if (glyph.face == emojis) {
    const auto [entry, isNew] = emojiMeasures_.try_emplace(glyph.index);
    if (isNew) entry->second = emojis_.Measure(glyph.index);
    return entry->second;
  }
  Face& face = faces_[glyph.face];
  const auto [entry, isNew] = face.measures.try_emplace(glyph.index);
  Measures& measures = entry->second;
  if (!isNew) return measures;
  // Without scaling, FreeType answers in the font's own units, so 572 of 1000 units per em become
  // 0.572. If loading fails, the entry keeps its initial values and isn't tried again.
  if (!FT_Load_Glyph(face.face, glyph.index, FT_LOAD_NO_SCALE)) {
    const float unit = 1.0f / static_cast<float>(face.face->units_per_EM);
    const FT_Glyph_Metrics& metrics = face.face->glyph->metrics;
    measures.advance = static_cast<float>(metrics.horiAdvance) * unit;
    measures.left = static_cast<float>(metrics.horiBearingX) * unit;
    measures.top = static_cast<float>(metrics.horiBearingY) * unit;
    measures.right = measures.left + static_cast<float>(metrics.width) * unit;
    measures.bottom = measures.top - static_cast<float>(metrics.height) * unit;
  }
  if (IsPersianZero(glyph)) {
    // A diamond 0.2 wide grows by 0.05 at the top and bottom and by 0.1 to the right. The advance
    // grows by 0.1 as well, so the gaps at both sides stay as they were.
    const float growth = (measures.right - measures.left) / 4;
    measures.advance += 2 * growth;
    measures.right += 2 * growth;
    measures.top += growth;
    measures.bottom -= growth;
  }
  return measures;
}

bool Fonts::IsPersianZero(Glyph glyph) { return glyph.index && FindIn(glyph.face, U'۰') == glyph.index; }

Fonts::Bitmap Fonts::Render(Glyph glyph, float size, int phase) {
  if (glyph.face == emojis) return emojis_.Render(glyph.index, size);
  const FT_Face face = faces_[glyph.face].face;
  if (IsPersianZero(glyph)) {
    const Measures& place = Measure(glyph);
    // Uses the enlarged box from Measure. From 0.1 to 0.4 at size 20, the centre is at x = 5 and
    // the radius is 3.
    const Vec2 center = Vec2(place.left + place.right, place.bottom + place.top) * (size / 2);
    return DrawRing(center + Vec2(static_cast<float>(phase) / 4, 0), (place.right - place.left) / 2 * size);
  }
  // Every size shares the same face, so the size is set for each glyph. FreeType counts in 64ths
  // of a point, and at 72 dpi a point is a pixel: size 20 gives 1280.
  FT_Set_Char_Size(face, 0, static_cast<FT_F26Dot6>(size * 64 + 0.5f), 72, 72);
  Bitmap bitmap;
  if (FT_Load_Glyph(face, glyph.index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return bitmap;
  if (face->glyph->format == FT_GLYPH_FORMAT_OUTLINE) {
    if (IsPe(face, glyph.index)) TurnDotsOfPe(face->glyph->outline);
    // `phase` counts quarters of a pixel, which are 16 of FreeType's 64ths: phase 3 moves the
    // outline by 0.75 pixels.
    FT_Outline_Translate(&face->glyph->outline, phase * 16, 0);
  }
  if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) return bitmap;
  const FT_Bitmap& drawn = face->glyph->bitmap;
  bitmap.left = face->glyph->bitmap_left;
  bitmap.top = face->glyph->bitmap_top;
  bitmap.width = static_cast<int>(drawn.width);
  bitmap.height = static_cast<int>(drawn.rows);
  // The next glyph loaded from this face overwrites FreeType's picture, so it is copied. Each grey
  // value fills all four channels, which makes white already multiplied by its alpha, as Emojis
  // gives it.
  for (int y = 0; y < bitmap.height; ++y) {
    const std::uint8_t* row = drawn.buffer + y * drawn.pitch;
    for (int x = 0; x < bitmap.width; ++x) bitmap.pixels.insert(bitmap.pixels.end(), 4, row[x]);
  }
  return bitmap;
}

}  // namespace veloria
