/*
 * Works on code points, because bytes from 0x80 to 0x9F also occur inside ordinary UTF-8 letters.
 */
#include "base/OneLine.h"

#include <algorithm>

#include "base/Unicode.h"

namespace veloria {

std::string OneLine(std::string_view text) {
  std::u32string signs = ToUtf32(text);
  std::ranges::replace_if(signs, [](char32_t sign) { return sign < ' ' || (sign >= 0x7F && sign < 0xA0); }, U' ');
  return ToUtf8(signs);
}

}  // namespace veloria
