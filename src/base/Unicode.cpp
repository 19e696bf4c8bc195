#include "base/Unicode.h"

#include <utility>

namespace veloria {

namespace {

constexpr char32_t unreadable = 0xFFFD;

// Removes the first character from a UTF-8 text and returns it.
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

bool IsWithin(char32_t character, char32_t first, char32_t last) { return character >= first && character <= last; }
bool IsFlagLetter(char32_t character) { return IsWithin(character, 0x1F1E6, 0x1F1FF); }
bool IsPicture(char32_t character) {
  return IsWithin(character, 0x2190, 0x2BFF) || IsWithin(character, 0x1F000, 0x1FAFF);
}
// Whether a character only changes how the character before it looks, such as the skin tone of an emoji.
bool ChangesSign(char32_t character) {
  return IsWithin(character, 0xFE00, 0xFE0F) || character == 0x20E3 || IsWithin(character, 0x1F3FB, 0x1F3FF) ||
         IsWithin(character, 0xE0020, 0xE007F);
}

// Decides which Unicode characters belong together as one visible sign, such as an emoji made of several characters.
class Sign {
 public:
  explicit Sign(char32_t first) : first_(first), last_(first) {}

  // Whether the next character belongs to the same visible sign, such as an emoji made of several characters.
  bool TakeIfSame(char32_t next) {
    // An invisible character that joins several emojis into one. Persian texts also use it between letters, where it
    // joins nothing.
    constexpr char32_t joiner = 0x200D;
    const char32_t last = std::exchange(last_, next);
    if (IsFlagLetter(next)) return IsFlagLetter(last) && !std::exchange(isFlag_, true);
    if (last == joiner && IsPicture(first_) && IsPicture(next)) return true;
    return ChangesSign(next) || (next == joiner && IsPicture(first_));
  }

 private:
  char32_t first_;
  char32_t last_;
  bool isFlag_ = false;
};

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

std::size_t NextSign(std::string_view text, std::size_t at) {
  std::string_view rest = text.substr(at);
  if (rest.empty()) return at;
  Sign sign(Next(rest));
  for (std::string_view after = rest; !after.empty() && sign.TakeIfSame(Next(after));) rest = after;
  return text.size() - rest.size();
}

std::size_t NextSign(std::u32string_view text, std::size_t at) {
  if (at >= text.size()) return at;
  Sign sign(text[at++]);
  while (at < text.size() && sign.TakeIfSame(text[at])) ++at;
  return at;
}

std::u32string_view WholeSigns(std::u32string_view text, std::size_t length) {
  if (length >= text.size()) return text;
  std::size_t end = 0;
  for (std::size_t next = 0; next <= length; next = NextSign(text, next)) end = next;
  return text.substr(0, end);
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
    const std::size_t end = NextSign(text, 0);
    taken += Utf16Length(text.substr(0, end));
    if (taken > count) break;
    text.remove_prefix(end);
  }
  return std::string(rest.substr(0, rest.size() - text.size()));
}

}  // namespace veloria
