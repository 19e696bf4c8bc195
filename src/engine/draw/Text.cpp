/*
 * Draws a text and converts between byte indices in it and points on the canvas. Drawing and the
 * caret functions all get their layout from `ShownLayout`, so the caret always matches the letters
 * on the screen. The layout is looked up anew each time by the text and its style, so changed
 * fields need no further call. Layouts measure downward from the top of the text, while the canvas
 * points upward; `LinePlace` converts between the two, and the other methods build on it.
 */
#include "engine/draw/Text.h"

#include "base/Unicode.h"
#include "engine/Describe.h"
#include "engine/draw/Painter.h"
#include "engine/ui/Language.h"

namespace veloria {

VELORIA_COMPONENT(Text)
VELORIA_COMPONENT(RtlText)

namespace {

// Finds the line in which the caret stands when it is before the byte `index` of the text.
std::size_t LineWith(const TextLayout& layout, std::size_t index) {
  // An index equal to a line's `lastPlace` still belongs to that line. If the first line ends at
  // 5, index 5 is in it and 6 is in the next. An index beyond the text gives the last line.
  std::size_t line = 0;
  while (line + 1 < layout.lines.size() && index > layout.lines[line].lastPlace) ++line;
  return line;
}

}  // namespace

TextStyle Text::Style(float wrapWidth) const {
  return {.fontSize = fontSize,
          .font = font,
          .lineHeight = lineHeight,
          .wrapWidth = wrapWidth,
          .hasTags = hasTags,
          .isLogical = ShapesItself(),
          .start = start,
          .hasPersianDigits = !keepsDigits && PresentLanguage() == Language::Persian,
          .isCentred = align == Align::Center};
}

std::shared_ptr<const TextLayout> Text::ShownLayout() const {
  const Vec2 size = GetObject().Size();
  TextStyle style = Style(wraps ? size.x : 0);
  // The object's size only matters for fitting if the text may shrink. Otherwise the layout keeps
  // the full font size, even if it sticks out.
  if (smallestSize > 0) {
    style.fit = size;
    style.smallestSize = smallestSize;
  }
  // The layout is shared with a store that is emptied when it gets full, so callers must hold the
  // pointer while they use the layout.
  return TextLayout::Of(text, style);
}

float Text::PreferredWidth(std::string_view other) const { return TextLayout::Of(other, Style(0))->size.x; }
float Text::PreferredHeight(std::string_view other) const {
  return TextLayout::Of(other, Style(wraps ? GetObject().Size().x : 0))->size.y;
}

Vec2 Text::LinePlace(const TextLayout& layout, std::size_t line) const {
  const Rect rect = GetObject().LocalRect();
  // This is negative if the line is wider than the object. A centred line then sticks out equally
  // on both sides.
  const float free = rect.width - layout.lines[line].width;
  const float above = (rect.height - layout.size.y) * static_cast<float>(verticalAlign) / 2;
  Align side = align;
  // The values of `Align` serve as numbers below: left, centre and right are 0, 1 and 2, and half
  // of that is the share of the free space before the line. With 80 units free, a centred line
  // begins at 40. `Reading` has no such meaning and must be replaced first.
  if (side == Align::Reading) side = layout.lines[line].isRightToLeft ? Align::Right : Align::Left;
  return {rect.x + free * static_cast<float>(side) / 2, rect.y + rect.height - above - layout.lines[line].baseLine};
}

void Text::Draw(Painter& painter) {
  if (text.empty()) return;
  const auto layout = ShownLayout();
  // The dark copies of all lines come first, so that none of them covers the letters of a
  // neighbouring line.
  if (raise > 0) {
    for (std::size_t i = 0; i < layout->lines.size(); ++i) DrawLetters(painter, *layout, i, true);
  }
  for (std::size_t i = 0; i < layout->lines.size(); ++i) {
    if (mark.begin < mark.end) DrawMark(painter, *layout, i);
    DrawLetters(painter, *layout, i, false);
  }
}

// Draws the letters of a line, or, with `isRaise`, the dark copy below the letters.
void Text::DrawLetters(Painter& painter, const TextLayout& layout, std::size_t line, bool isRaise) const {
  const TextLayout::Line& shown = layout.lines[line];
  const Vec2 place = LinePlace(layout, line);
  // A letter counts as standing on the ground if its middle does, so letters are never split. The
  // default ground has no width and contains no letter.
  const auto isOnGround = [&](std::size_t i) {
    const float middle = place.x + layout.glyphs[i].x + layout.glyphs[i].advance / 2;
    return middle > ground.left && middle < ground.right;
  };
  // Splits the line into runs of letters that are all on the ground or all beside it. The copy
  // keeps the line's other values, and only its range is narrowed. If the first 4 of 10 letters
  // are on the ground, the runs are 0 to 4 and 4 to 10.
  TextLayout::Line run = shown;
  for (; run.begin < shown.end; run.begin = run.end) {
    const bool isOther = isOnGround(run.begin);
    run.end = run.begin + 1;
    while (run.end < shown.end && isOnGround(run.end) == isOther) ++run.end;
    if (!isRaise) {
      painter.DrawLine(layout, run, place, isOther ? &ground.ink : nullptr);
    } else if (!isOther) {
      painter.DrawLine(layout, run, place - Vec2{0, raise}, &raiseColor);
    }
  }
}

// Draws the coloured background behind the selected letters of a line. If the line has words that read in different
// directions, these letters may lie apart.
void Text::DrawMark(Painter& painter, const TextLayout& layout, std::size_t line) const {
  const TextLayout::Line& shown = layout.lines[line];
  // Moves from the base line to the lower edge of the line. With a top of 0, a height of 36 and a
  // base line at 25, this is 11 units further down.
  const Vec2 place = LinePlace(layout, line) + Vec2{0, shown.baseLine - shown.top - shown.height};
  const auto isMarked = [&](std::size_t i) {
    // The range must be checked first, because the loop below also asks about the letter after the
    // last one.
    return i < shown.end && layout.glyphs[i].place >= mark.begin && layout.glyphs[i].place < mark.end;
  };
  for (std::size_t i = shown.begin; i < shown.end; ++i) {
    if (!isMarked(i)) continue;
    // Letters are stored from left to right as they are drawn, so neighbouring marked letters form
    // one rectangle.
    const float left = layout.glyphs[i].x;
    while (isMarked(i + 1)) ++i;
    const float right = layout.glyphs[i].x + layout.glyphs[i].advance;
    painter.DrawShape({.rect = {place.x + left, place.y, right - left, shown.height}, .fill = mark.color});
  }
}

// --- Finding places in the text ---

std::pair<std::size_t, float> Text::LineAt(const TextLayout& layout, Vec2 point) const {
  // The point is on the canvas, but lines are placed in the object's own units.
  const Vec2 local = (GetObject().WorldMatrix().Inverse() * Vec3(point)).Xy();
  std::size_t line = 0;
  while (line + 1 < layout.lines.size()) {
    const TextLayout::Line& shown = layout.lines[line];
    const float bottom = LinePlace(layout, line).y + shown.baseLine - shown.top - shown.height;
    // Points above the text end up in the first line, and points below it in the last.
    if (local.y >= bottom) break;
    ++line;
  }
  return {line, local.x - LinePlace(layout, line).x};
}

std::pair<std::size_t, std::size_t> Text::LineOf(std::size_t index) const {
  const auto layout = ShownLayout();
  const TextLayout::Line& line = layout->lines[LineWith(*layout, index)];
  return {line.firstPlace, line.lastPlace};
}

Vec2 Text::CaretAt(std::size_t index) const {
  const auto layout = ShownLayout();
  const std::size_t line = LineWith(*layout, index);
  const TextLayout::Line& shown = layout->lines[line];
  // In an empty line this stays 0, and `LinePlace` alone puts the caret where the alignment wants
  // it.
  float x = 0;
  std::size_t nearest = 0;
  for (std::size_t i = shown.begin; i < shown.end; ++i) {
    const TextLayout::Placed& glyph = layout->glyphs[i];
    if (glyph.advance == 0) continue;  // skips accents and vowel marks, which have no width of their own
    if (glyph.place == index) {
      // A letter that reads from right to left begins at its right edge.
      x = glyph.isRightToLeft ? glyph.x + glyph.advance : glyph.x;
      break;
    }
    // If no character begins exactly at `index`, the caret stands behind the last character before it.
    if (glyph.place < index && glyph.place >= nearest) {
      // Letters stand in drawing order, so the last one before `index` needn't come last here. The
      // greatest place wins.
      nearest = glyph.place;
      x = glyph.isRightToLeft ? glyph.x : glyph.x + glyph.advance;
    }
  }
  return LinePlace(*layout, line) + Vec2{x, shown.baseLine - shown.top - shown.height / 2};
}

std::size_t Text::IndexAt(Vec2 point) const {
  const auto layout = ShownLayout();
  const auto [line, x] = LineAt(*layout, point);
  const TextLayout::Line& shown = layout->lines[line];
  // Applies if the point is left of all letters: that is the beginning of a line that reads to the
  // right, but the end of one that reads to the left.
  std::size_t index = shown.isRightToLeft ? shown.lastPlace : shown.firstPlace;
  for (std::size_t i = shown.begin; i < shown.end; ++i) {
    const TextLayout::Placed& glyph = layout->glyphs[i];
    const std::size_t after = NextLetter(text, glyph.place);
    // Each letter that begins left of the point replaces the result, so the last one counts, also
    // for a point beyond the line's right end.
    if (x >= glyph.x && glyph.advance > 0) {
      const bool isLeftHalf = x < glyph.x + glyph.advance / 2;
      // The left half means before the letter, or after it if it reads from right to left. For a
      // Latin letter at x 10 with a width of 8, 12 gives the index before it and 15 the one after
      // it.
      index = isLeftHalf != glyph.isRightToLeft ? glyph.place : after;
    }
  }
  return index;
}

void Text::Describe(Type& type) {
  // The fields of `Graphic` come first. `start`, `mark` and `ground` aren't listed below.
  Graphic::Describe(type);
  VELORIA_FIELDS(Text, text, fontSize, font, align, verticalAlign, wraps, smallestSize, lineHeight, hasTags,
                 keepsDigits, raise, raiseColor);
}

}  // namespace veloria
