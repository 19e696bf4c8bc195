#include "base/Unicode.h"

namespace veloria {

namespace {

constexpr char32_t unreadable = 0xFFFD;

// Takes one character off the front of the text.
char32_t Next(std::string_view& text) {
  const auto first = static_cast<unsigned char>(text.front());
  const std::size_t length = first < 0x80   ? 1
                             : first < 0xC2 ? 0
                             : first < 0xE0 ? 2
                             : first < 0xF0 ? 3
                             : first < 0xF5 ? 4
                                            : 0;
  char32_t character = length > 1 ? first & (0x7F >> length) : first;
  bool isReadable = length > 0 && length <= text.size();
  for (std::size_t i = 1; i < length && isReadable; ++i) {
    isReadable = (text[i] & 0xC0) == 0x80;
    character = character << 6 | (text[i] & 0x3F);
  }
  constexpr char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};
  if (!isReadable || character < smallest[length] || character > 0x10FFFF ||
      (character >= 0xD800 && character < 0xE000)) {
    text.remove_prefix(1);
    return unreadable;
  }
  text.remove_prefix(length);
  return character;
}

std::size_t Units(char32_t character) { return character > 0xFFFF ? 2 : 1; }

}  // namespace

std::u32string ToUtf32(std::string_view text) {
  std::u32string characters;
  characters.reserve(text.size());
  while (!text.empty()) characters += Next(text);
  return characters;
}

std::string ToUtf8(std::u32string_view text) {
  std::string bytes;
  bytes.reserve(text.size() * 2);
  for (const char32_t c : text) {
    if (c < 0x80) {
      bytes += static_cast<char>(c);
      continue;
    }
    const int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
    bytes += static_cast<char>((0xF0 << (3 - more) & 0xFF) | c >> (6 * more));
    for (int i = more - 1; i >= 0; --i) bytes += static_cast<char>(0x80 | (c >> (6 * i) & 0x3F));
  }
  return bytes;
}

std::size_t NextCharacter(std::string_view text, std::size_t at) {
  std::string_view rest = text.substr(at);
  if (!rest.empty()) Next(rest);
  return text.size() - rest.size();
}

std::size_t Utf16Length(std::string_view text) {
  std::size_t units = 0;
  while (!text.empty()) units += Units(Next(text));
  return units;
}

std::string Utf16Part(std::string_view text, std::size_t begin, std::size_t count) {
  std::size_t at = 0;
  while (!text.empty() && at < begin) at += Units(Next(text));
  const std::string_view rest = text;
  std::size_t taken = 0;
  while (!text.empty()) {
    std::string_view after = text;
    taken += Units(Next(after));
    if (taken > count) break;
    text = after;
  }
  return std::string(rest.substr(0, rest.size() - text.size()));
}

}  // namespace veloria
