#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace veloria {

// One paragraph in logical order with its letters already joined, ready to be put on lines.
struct ShapedParagraph {
  static constexpr char32_t nothing = 0xFEFF;  // in the place of what is not drawn, such as a letter joined to another

  std::u32string characters;  // as many as the paragraph has, so that places stay the same
  bool isRightToLeft = false;

  // The places of the characters from `begin` to `end`, in the order in which a line draws them from left to right.
  // Marks follow the letter that they stand on.
  std::vector<int> VisualOrder(std::size_t begin, std::size_t end) const;

  // Of each character, for the ordering. A paragraph without right-to-left letters has no levels.
  std::vector<std::uint32_t> types;
  std::vector<std::int8_t> levels;
};

// Where a paragraph begins that has both Latin and right-to-left words.
enum class LineStart { ByWords, Left, Right };

// A paragraph with right-to-left letters runs from the right. By its words, one with Latin words too runs from the left
// if it begins with one and has more of them: then only the others' letters run from the right.
ShapedParagraph ShapeParagraph(const std::u32string& paragraph, LineStart start = LineStart::ByWords);

// Changes how others are drawn, or nothing at all: joiners, direction marks, variants and skin tones.
bool IsInvisible(char32_t character);
// A sign that stands on the letter before it.
bool IsMark(char32_t character);
// The byte at which the letter after the one at byte `at` begins, behind all marks.
std::size_t NextLetter(std::string_view text, std::size_t at);
// A letter that reads from the left.
bool IsLatin(char32_t character);
// Letters that already have their joined shape, as texts in display form hold them.
bool IsJoinedLetter(char32_t character);

}  // namespace veloria
