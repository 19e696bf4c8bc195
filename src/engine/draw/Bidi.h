#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace veloria {

// A paragraph whose letters are already joined. The characters are still in reading order, ready to be put on lines.
struct ShapedParagraph {
  // Stands for a character that isn't drawn, such as a letter that was merged with another one.
  static constexpr char32_t nothing = 0xFEFF;

  // the joined letters; as many as the paragraph has characters, so that their indices stay the same
  std::u32string characters;
  bool isRightToLeft = false;

  // The indices of the characters from `begin` to `end`, in the order in which a line draws them from left to right. An
  // accent or vowel mark follows the letter to which it belongs.
  std::vector<int> VisualOrder(std::size_t begin, std::size_t end) const;

  // The types and levels by which the characters are put into their order on the line. A paragraph without
  // right-to-left letters has no levels.
  std::vector<std::uint32_t> types;
  std::vector<std::int8_t> levels;
};

// The side at which a paragraph with both Latin and right-to-left words begins.
enum class LineStart { ByWords, Left, Right };

// Joins the letters of a paragraph. One with right-to-left letters usually begins at the right. With `ByWords`, a
// paragraph that begins with a Latin word and has more Latin words than others begins at the left, and only its
// right-to-left words run from the right.
ShapedParagraph ShapeParagraph(const std::u32string& paragraph, LineStart start = LineStart::ByWords);

// Whether a character isn't seen itself, but at most changes how others are drawn: joiners, direction marks, variants
// and skin tones.
bool IsInvisible(char32_t character);
// Whether a character is an accent or vowel mark on the letter before it.
bool IsMark(char32_t character);
// The byte at which the next letter begins, after the letter at byte `at` and its accents or vowel marks.
std::size_t NextLetter(std::string_view text, std::size_t at);
// Whether a character is a letter that reads from left to right.
bool IsLatin(char32_t character);
// Whether a letter already has its joined shape. Texts that were prepared for display hold such letters.
bool IsJoinedLetter(char32_t character);

}  // namespace veloria
