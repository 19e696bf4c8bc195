#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/draw/Bidi.h"
#include "engine/draw/Graphic.h"

namespace veloria {

class TextLayout;
struct TextStyle;

enum class Font { Regular, Bold };
constexpr auto EnumNames(Font) { return std::array{"Regular", "Bold"}; }
// The side on which the lines of a text begin. With `Reading`, Latin lines begin on the left, and Persian ones on the
// right.
enum class Align { Left, Center, Right, Reading };
constexpr auto EnumNames(Align) { return std::array{"Left", "Center", "Right", "Reading"}; }
enum class VerticalAlign { Top, Middle, Bottom };
constexpr auto EnumNames(VerticalAlign) { return std::array{"Top", "Middle", "Bottom"}; }

// A text whose characters are drawn from left to right as they stand, without joining or reordering them. Persian text
// must already be prepared for display (see `ShapePersian`), as many stored texts are.
class Text : public Graphic {
 public:
  std::string text;
  float fontSize = 26;
  Font font = Font::Regular;
  Align align = Align::Center;
  VerticalAlign verticalAlign = VerticalAlign::Middle;
  bool wraps = false;  // whether lines that are longer than the object's width are broken
  // The smallest font size to which the text may shrink in order to fit. If it still doesn't fit, its end is replaced
  // by dots. At 0 the text never shrinks.
  float smallestSize = 0;
  float lineHeight = 1.4f;  // the height of a line, as a factor of the font size
  // Whether tags such as <size=N> and <color=...> are read. Only for the game's own texts, never for text that players
  // have written.
  bool hasTags = false;
  // Whether the digits 0 to 9 are drawn as they are, for codes that players must type. In Persian, all other texts show
  // Persian digits.
  bool keepsDigits = false;
  // How far below the letters a dark copy of them is drawn, which makes them look raised; 0 for no copy.
  float raise = 0;
  Color raiseColor{0, 0, 0, 0.45f};
  // The side on which a line with words in both directions begins. `Translation` sets this, because it knows the
  // language of its text, whatever names occur in it.
  LineStart start = LineStart::ByWords;
  // The selected part of the text, in bytes, and the colour behind it.
  struct Mark {
    std::size_t begin = 0;
    std::size_t end = 0;
    Color color;
  } mark;
  // A part of the object in which the letters have another colour and no dark copy. Progress bars use it for letters
  // that stand on their filled part.
  struct Ground {
    float left = 0;
    float right = 0;
    Color ink;
  } ground;

  // The size that a text needs. These functions can be called at any time, for any text, and also while the object is
  // hidden. The width is that of the longest line without wrapping. The height counts the lines that result from
  // wrapping at the object's present width.
  float PreferredWidth(std::string_view other) const;
  float PreferredWidth() const { return PreferredWidth(text); }
  float PreferredHeight(std::string_view other) const;
  float PreferredHeight() const { return PreferredHeight(text); }
  Vec2 PreferredSize() const override { return {PreferredWidth(), PreferredHeight()}; }

  // The position of the caret before the byte `index` of the text, in the object's units. Vertically it is the middle
  // of the line.
  Vec2 CaretAt(std::size_t index) const;
  // The beginning and end, in bytes, of the line in which the caret would stand for this index.
  std::pair<std::size_t, std::size_t> LineOf(std::size_t index) const;
  // The byte before which the caret stands after a tap at this point of the canvas.
  std::size_t IndexAt(Vec2 point) const;

  void Draw(Painter& painter) override;
  static void Describe(Type& type);

 protected:
  // Whether the text is stored in reading order. Its letters are then joined and ordered when it is drawn.
  virtual bool ShapesItself() const { return false; }

 private:
  TextStyle Style(float wrapWidth) const;
  std::shared_ptr<const TextLayout> ShownLayout() const;
  void DrawLetters(Painter& painter, const TextLayout& layout, std::size_t line, bool isRaise) const;
  void DrawMark(Painter& painter, const TextLayout& layout, std::size_t line) const;
  // The left end of the line on which the letters of one line of text stand.
  Vec2 LinePlace(const TextLayout& layout, std::size_t line) const;
  // The line of text nearest to a point of the canvas, and the distance of that point from the line's left end.
  std::pair<std::size_t, float> LineAt(const TextLayout& layout, Vec2 point) const;
};

// A text in reading order, as people type it. Its letters are joined, and its lines are ordered and wrapped correctly.
// It must not be given text that was already prepared for display.
class RtlText : public Text {
 public:
 protected:
  bool ShapesItself() const override { return true; }
};

}  // namespace veloria
