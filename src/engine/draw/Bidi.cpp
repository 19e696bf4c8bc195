#include "engine/draw/Bidi.h"

#include <fribidi.h>

#include <algorithm>
#include <new>
#include <numeric>
#include <string_view>

#include "base/Unicode.h"

namespace veloria {

namespace {

bool IsLetter(FriBidiCharType type) { return FRIBIDI_IS_STRONG(type) && FRIBIDI_IS_LETTER(type); }

// Keeps punctuation beside the word that it touches. Where Latin and Persian text meet, the signs of "@sara_71",
// "VIP+", "+5" and "20%" would otherwise change sides, and so would both halves of "021-8877". Signs between two words
// that read in different directions are left alone.
void KeepSigns(const std::u32string& text, std::vector<FriBidiCharType>& types) {
  constexpr std::u32string_view signs = U"@#$%&*+-/=\\^_|~";
  const auto wordAt = [&](std::size_t place) {
    const bool isWord = place < text.size() && (IsLetter(types[place]) || FRIBIDI_IS_NUMBER(types[place]));
    return isWord ? types[place] : FRIBIDI_TYPE_ON;
  };
  for (std::size_t end = 0, begin; (begin = text.find_first_of(signs, end)) != text.npos;) {
    end = std::min(text.find_first_not_of(signs, begin), text.size());
    // Commands such as "./host" begin with a full stop.
    if (begin > 0 && text[begin] == U'/' && text[begin - 1] == U'.' && wordAt(begin - 2) == FRIBIDI_TYPE_ON) --begin;
    const FriBidiCharType before = wordAt(begin - 1), after = wordAt(end);
    const bool isBetween = before != FRIBIDI_TYPE_ON && after != FRIBIDI_TYPE_ON;
    // Whether this sign is the hyphen after a number at the beginning of a list's entry, such as "1- ...".
    const bool countsLines = FRIBIDI_IS_NUMBER(before) && !isBetween && text[begin] == U'-';
    if (countsLines || (isBetween && FRIBIDI_IS_RTL(before) != FRIBIDI_IS_RTL(after))) continue;
    const bool isOfNext = before == FRIBIDI_TYPE_ON || after == FRIBIDI_TYPE_LTR;
    std::fill(types.begin() + begin, types.begin() + end, isOfNext ? after : before);
  }
}

// Decides whether a paragraph with Latin and Persian words begins at the right. An English sentence may contain a
// Persian name, and a Persian one may begin with a Latin name. So a paragraph counts as English only if it begins with
// a Latin word and most of its words are Latin.
bool RunsFromRight(const std::u32string& text, const std::vector<FriBidiCharType>& types, LineStart start) {
  bool beginsWithLatin = false;
  int latinWords = 0, persianWords = 0;
  bool isCounted = false;  // while Latin and Persian words are counted: whether the present word was already counted
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] == U' ') isCounted = false;
    if (isCounted || !IsLetter(types[i])) continue;
    isCounted = true;
    const bool isPersian = FRIBIDI_IS_RTL(types[i]);
    if (latinWords + persianWords == 0) beginsWithLatin = !isPersian;
    ++(isPersian ? persianWords : latinWords);
  }
  if (persianWords == 0 || latinWords == 0) return persianWords > 0;
  if (start != LineStart::ByWords) return start == LineStart::Right;
  return !beginsWithLatin || latinWords <= persianWords;
}

// Puts the numbers of an English sentence into the order of the Latin words. Only numbers between two Persian words are
// ordered like Persian.
void GiveNumbersToLatin(std::vector<FriBidiCharType>& types) {
  auto begin = types.begin();
  bool followsPersian = false;
  while (begin != types.end()) {
    const auto next = std::find_if(begin, types.end(), IsLetter);
    const bool isPersian = next != types.end() && FRIBIDI_IS_RTL(*next);
    if (!followsPersian || !isPersian) std::replace(begin, next, FRIBIDI_TYPE_EN, FRIBIDI_TYPE_LTR);
    followsPersian = isPersian;
    begin = next == types.end() ? next : next + 1;
  }
}

}  // namespace

ShapedParagraph ShapeParagraph(const std::u32string& paragraph, LineStart start) {
  ShapedParagraph shaped;
  shaped.characters = paragraph;
  if (paragraph.empty()) return shaped;

  const auto length = static_cast<FriBidiStrIndex>(paragraph.size());
  std::vector<FriBidiChar> characters(paragraph.begin(), paragraph.end());
  std::vector<FriBidiCharType>& types = shaped.types;
  types.resize(paragraph.size());
  fribidi_get_bidi_types(characters.data(), length, types.data());
  shaped.isRightToLeft = RunsFromRight(paragraph, types, start);
  if (std::any_of(types.begin(), types.end(), [](auto type) { return IsLetter(type) && FRIBIDI_IS_RTL(type); })) {
    std::vector<FriBidiBracketType> brackets(paragraph.size());
    fribidi_get_bracket_types(characters.data(), length, types.data(), brackets.data());
    KeepSigns(paragraph, types);
    if (!shaped.isRightToLeft) GiveNumbersToLatin(types);
    FriBidiParType direction = shaped.isRightToLeft ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_LTR;
    shaped.levels.resize(paragraph.size());
    if (!fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), length, &direction, shaped.levels.data())) {
      throw std::bad_alloc();
    }
    std::vector<FriBidiArabicProp> joins(paragraph.size());
    fribidi_get_joining_types(characters.data(), length, joins.data());
    fribidi_join_arabic(types.data(), length, shaped.levels.data(), joins.data());
    fribidi_shape(FRIBIDI_FLAGS_DEFAULT | FRIBIDI_FLAGS_ARABIC, shaped.levels.data(), length, joins.data(),
                  characters.data());
  }
  for (std::size_t i = 0; i < characters.size(); ++i) {
    shaped.characters[i] = IsInvisible(paragraph[i]) ? ShapedParagraph::nothing : characters[i];
  }
  return shaped;
}

std::vector<int> ShapedParagraph::VisualOrder(std::size_t begin, std::size_t end) const {
  std::vector<int> order(characters.size());
  std::iota(order.begin(), order.end(), 0);
  if (!levels.empty()) {
    // The text library gets a copy of the list of direction levels, because it changes the entries for spaces at the
    // end of a line.
    std::vector<FriBidiLevel> lineLevels = levels;
    [[maybe_unused]] const FriBidiLevel highest =
        fribidi_reorder_line(FRIBIDI_FLAGS_DEFAULT, types.data(), static_cast<FriBidiStrIndex>(end - begin),
                             static_cast<FriBidiStrIndex>(begin), isRightToLeft ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_LTR,
                             lineLevels.data(), nullptr, order.data());
  }
  return {order.begin() + begin, order.begin() + end};
}

bool IsInvisible(char32_t character) {
  return FRIBIDI_IS_EXPLICIT_OR_BN(fribidi_get_bidi_type(character)) || character == 0x200E || character == 0x200F ||
         (character >= 0xFE00 && character <= 0xFE0F) || (character >= 0x1F3FB && character <= 0x1F3FF);
}

bool IsMark(char32_t character) { return fribidi_get_bidi_type(character) == FRIBIDI_TYPE_NSM; }

std::size_t NextLetter(std::string_view text, std::size_t at) {
  std::size_t next = NextSign(text, at);
  for (std::size_t end; next < text.size(); next = end) {
    end = NextCharacter(text, next);
    if (!IsMark(ToUtf32(text.substr(next, end - next)).front())) break;
  }
  return next;
}

bool IsLatin(char32_t character) { return fribidi_get_bidi_type(character) == FRIBIDI_TYPE_LTR; }

bool IsJoinedLetter(char32_t character) {
  return (character >= 0xFB50 && character <= 0xFDFF) || (character >= 0xFE70 && character <= 0xFEFC);
}

}  // namespace veloria
