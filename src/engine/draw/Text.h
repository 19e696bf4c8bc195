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
// Reading: each line begins where its own language does.
enum class Align { Left, Center, Right, Reading };
constexpr auto EnumNames(Align) { return std::array{"Left", "Center", "Right", "Reading"}; }
enum class VerticalAlign { Top, Middle, Bottom };
constexpr auto EnumNames(VerticalAlign) { return std::array{"Top", "Middle", "Bottom"}; }

// Text that draws its characters from left to right as they stand, without joining or reordering: Persian must be in
// display form (see ShapePersian), and many stored texts are.
class Text : public Graphic {
 public:
  std::string text;
  float fontSize = 26;
  Font font = Font::Regular;
  Align align = Align::Center;
  VerticalAlign verticalAlign = VerticalAlign::Middle;
  bool wraps = false;       // breaks lines at the object's width
  float smallestSize = 0;   // above 0: shrinks down to this size until the text fits; the rest becomes dots
  float lineHeight = 1.4f;  // times the size
  bool hasTags = false;     // <size=N>, <color=...>; only for the system's own texts, never for players'
  // In Persian, 0 to 9 are drawn as Persian digits, whatever the text holds; but not in codes.
  bool keepsDigits = false;
  float raise = 0;  // above 0: a dark copy this much lower
  Color raiseColor{0, 0, 0, 0.45f};
  // Translation knows where its sentences begin, whatever letters the names in them have.
  LineStart start = LineStart::ByWords;
  // The part that is selected, in bytes, and the ground on which it stands.
  struct Mark {
    std::size_t begin = 0;
    std::size_t end = 0;
    Color color;
  } mark;
  // Where the ground is another one, in local units: the letters there have an ink of their own and no raise.
  struct Ground {
    float left = 0;
    float right = 0;
    Color ink;
  } ground;

  // Answered at once, for any text and on hidden objects too. The width is that of the longest line without wrapping;
  // the height counts the lines that wrapping makes at the object's present width.
  float PreferredWidth(std::string_view other) const;
  float PreferredWidth() const { return PreferredWidth(text); }
  float PreferredHeight(std::string_view other) const;
  float PreferredHeight() const { return PreferredHeight(text); }
  Vec2 PreferredSize() const override { return {PreferredWidth(), PreferredHeight()}; }

  // Where the caret stands before the byte `index` of the text: the middle of its line, in local units.
  Vec2 CaretAt(std::size_t index) const;
  // Where the line begins and ends in which it stands there, in bytes.
  std::pair<std::size_t, std::size_t> LineOf(std::size_t index) const;
  // The byte before which a tap at this point of the canvas puts the caret.
  std::size_t IndexAt(Vec2 point) const;

  void Draw(Painter& painter) override;
  static void Describe(Type& type);

 protected:
  // True when the text is in logical order: it is then joined and ordered here.
  virtual bool ShapesItself() const { return false; }

 private:
  TextStyle Style(float wrapWidth) const;
  std::shared_ptr<const TextLayout> ShownLayout() const;
  void DrawLetters(Painter& painter, const TextLayout& layout, std::size_t line, bool isRaise) const;
  void DrawMark(Painter& painter, const TextLayout& layout, std::size_t line) const;
  // The left end of a line's base line.
  Vec2 LinePlace(const TextLayout& layout, std::size_t line) const;
  // The line nearest to a point of the canvas, and how far right of its left end the point lies.
  std::pair<std::size_t, float> LineAt(const TextLayout& layout, Vec2 point) const;
};

// Text in logical order, as people type it: joins the letters, orders each line from the right, and wraps in reading
// order. Never give it text in display form.
class RtlText : public Text {
 public:
  static void Describe(Type& type) { Text::Describe(type); }

 protected:
  bool ShapesItself() const override { return true; }
};

}  // namespace veloria
