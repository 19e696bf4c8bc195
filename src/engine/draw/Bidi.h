#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace veloria {

// A paragraph of text whose letters have their joined shapes, as Persian needs them. The characters are still in
// reading order, because their order on the screen depends on where lines are broken.
struct ShapedParagraph {
  // The character that takes the place of letters which aren't drawn, such as one that was merged with its neighbour.
  static constexpr char32_t nothing = 0xFEFF;

  // The letters in their joined shapes; each has the same index as in the original text.
  std::u32string characters;
  bool isRightToLeft = false;

  // The indices of the characters from `begin` to `end`, in the order in which a line draws them from left to right. An
  // accent or vowel mark follows the letter to which it belongs.
  std::vector<int> VisualOrder(std::size_t begin, std::size_t end) const;

  // Two lists that the text library needs to order the characters of a line. `levels` is empty if the paragraph has no
  // right-to-left letters.
  std::vector<std::uint32_t> types;
  std::vector<std::int8_t> levels;
};

// The side on which the lines of a paragraph with both Latin and right-to-left words begin.
enum class LineStart { ByWords, Left, Right };

// Gives the letters of a paragraph their joined shapes, and decides on its direction. A paragraph with right-to-left
// letters usually begins at the right. With `ByWords` it begins at the left if its first word and most of its words are
// Latin.
ShapedParagraph ShapeParagraph(const std::u32string& paragraph, LineStart start = LineStart::ByWords);

// Whether a character has no picture of its own, but may change how its neighbours are drawn, such as a joiner, a
// direction mark or a skin tone.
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
