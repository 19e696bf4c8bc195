#include "base/Folded.h"

#include <algorithm>
#include <utility>

#include "base/Unicode.h"

namespace veloria {

namespace {

struct Range {
  char32_t first;
  char32_t last;
};

template <std::size_t count>
bool IsIn(const Range (&ranges)[count], char32_t sign) {
  return std::ranges::any_of(ranges, [sign](Range range) { return sign >= range.first && sign <= range.last; });
}

constexpr Range blanks[] = {{0x09, 0x0D},     {0x20, 0x20},     {0x85, 0x85},     {0xA0, 0xA0},
                            {0x1680, 0x1680}, {0x2000, 0x200A}, {0x2028, 0x2029}, {0x202F, 0x202F},
                            {0x205F, 0x205F}, {0x2800, 0x2800}, {0x3000, 0x3000}};

// Characters that are ignored when texts are compared: invisible characters, accents and vowel marks, and the Arabic
// stroke that only makes words longer.
constexpr Range leftOut[] = {{0x00, 0x1F},     {0x7F, 0x9F},     {0xAD, 0xAD},      {0x0300, 0x036F}, {0x0610, 0x061C},
                             {0x0640, 0x0640}, {0x064B, 0x065F}, {0x0670, 0x0670},  {0x06D6, 0x06DC}, {0x06DF, 0x06E8},
                             {0x06EA, 0x06ED}, {0x115F, 0x1160}, {0x17B4, 0x17B5},  {0x180B, 0x180F}, {0x200B, 0x200F},
                             {0x202A, 0x202E}, {0x2060, 0x206F}, {0x3164, 0x3164},  {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF},
                             {0xFFA0, 0xFFA0}, {0xFFF9, 0xFFFB}, {0xE0000, 0xE0FFF}};

// Arabic letters and the similar Persian letters by which they are replaced before texts are compared. "آ" isn't
// replaced by "ا", since that would make different words equal.
constexpr std::pair<char32_t, char32_t> letters[] = {
    {U'ي', U'ی'}, {U'ى', U'ی'}, {U'ئ', U'ی'}, {U'ك', U'ک'}, {U'ة', U'ه'}, {U'ۀ', U'ه'}, {U'ہ', U'ه'},
    {U'ھ', U'ه'}, {U'ە', U'ه'}, {U'أ', U'ا'}, {U'إ', U'ا'}, {U'ٱ', U'ا'}, {U'ؤ', U'و'}};

}  // namespace

char32_t Folded(char32_t sign) {
  if (IsIn(blanks, sign)) return U' ';
  if (IsIn(leftOut, sign)) return 0;
  if (sign >= U'A' && sign <= U'Z') return sign + (U'a' - U'A');
  for (const char32_t zero : {U'۰', U'٠'}) {
    if (sign >= zero && sign <= zero + 9) return U'0' + (sign - zero);
  }
  const auto letter = std::ranges::find(letters, sign, &std::pair<char32_t, char32_t>::first);
  return letter == std::end(letters) ? sign : letter->second;
}

std::string Folded(std::string_view text) {
  std::u32string folded;
  for (const char32_t sign : ToUtf32(text)) {
    const char32_t seen = Folded(sign);
    if (seen != 0 && seen != U' ') folded += seen;
  }
  return ToUtf8(folded);
}

}  // namespace veloria
