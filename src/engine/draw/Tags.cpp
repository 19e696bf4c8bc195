/*
 * Separates a text from its tags in one pass over its bytes. `ReadMarkedText` offers whatever
 * stands between "<" and ">" to a `LookStack`, which either accepts it as a tag or leaves it to be
 * read as ordinary letters. Accepted tags add entries to `allLooks`, and each character that is
 * kept stores the index of the look that was current at that point. Places count bytes of the
 * original text, tags included, so that a caret or selection can refer to it.
 */
#include "engine/draw/Tags.h"

#include <charconv>
#include <utility>

#include "base/Numbers.h"
#include "base/Unicode.h"

namespace veloria {

namespace {

// Accepts an exact lowercase name, or "#" with six or eight hexadecimal digits. `color` is only
// changed if the result is true.
bool ReadColor(std::string_view text, Color& color) {
  constexpr std::pair<std::string_view, std::uint32_t> names[] = {
      {"white", 0xFFFFFF},  {"black", 0x000000},  {"red", 0xFF0000},    {"green", 0x008000},
      {"blue", 0x0000FF},   {"yellow", 0xFFEB04}, {"orange", 0xFFA500}, {"cyan", 0x00FFFF},
      {"purple", 0x800080}, {"grey", 0x808080},   {"lime", 0x00FF00},   {"magenta", 0xFF00FF}};
  for (const auto& [name, rgb] : names) {
    if (text == name) {
      color = Color::Hex(rgb);
      return true;
    }
  }
  std::uint32_t number = 0;
  if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return false;
  const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), number, 16);
  // The conversion stops at the first character that isn't a digit, so "#12G456" is only refused
  // because `end` isn't the end of the text.
  if (error != std::errc() || end != text.data() + text.size()) return false;
  // With eight digits, the last two are the opacity. "#00000080" gives the colour 0x000000 and 128
  // / 255, which is about 0.5.
  color = text.size() == 9 ? Color::Hex(number >> 8, static_cast<float>(number & 255) / 255) : Color::Hex(number);
  return true;
}

// Keeps track of the size and colour of letters while a text with tags is read. A tag such as <size=20> changes them,
// and its end tag restores what was set before.
class LookStack {
 public:
  // The first entry is the look without any tags. `Current` refers to it as 0 while no tag is
  // open.
  explicit LookStack(std::vector<TextLayout::Look>& all) : all_(all) { all_.emplace_back(); }

  int Current() const { return open_.empty() ? 0 : open_.back().second; }

  // Reads a tag such as <color=yellow>. The result is false if the tag is unknown.
  bool Read(std::string_view tag) {
    if (tag.starts_with('/')) {
      // Only the innermost open tag can be closed. In "<size=20><color=red></size>" the end tag is
      // refused and stays in the text.
      if (open_.empty() || open_.back().first != tag.substr(1)) return false;
      open_.pop_back();
      return true;
    }
    const std::size_t equals = tag.find('=');
    if (equals == tag.npos) return false;
    const std::string_view name = tag.substr(0, equals);
    std::string_view value = tag.substr(equals + 1);
    if (value.size() >= 2 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
    // Starts from a copy of the current look, so that nested tags add up: a colour inside
    // <size=20> keeps the size 20.
    TextLayout::Look look = all_[Current()];
    if (name == "size") {
      const auto [end, error] = ReadFraction(value.data(), value.data() + value.size(), look.size);
      if (error != std::errc() || look.size <= 0 || look.size > 500) return false;
    } else if (name == "color") {
      if (!ReadColor(value, look.color)) return false;
      look.hasColor = true;
    } else {
      return false;
    }
    // The new look's index is the size of the list before it is added. Closing a tag never removes
    // its look, because characters still refer to it by index.
    open_.emplace_back(name, static_cast<int>(all_.size()));
    all_.push_back(look);
    return true;
  }

 private:
  std::vector<TextLayout::Look>& all_;
  std::vector<std::pair<std::string, int>> open_;
};

}  // namespace

MarkedText ReadMarkedText(std::string_view text, bool hasTags) {
  MarkedText marked;
  LookStack looks(marked.allLooks);
  std::size_t at = 0;
  while (at < text.size()) {
    if (hasTags && text[at] == '<') {
      // Without a closing ">", or if the tag is refused, the "<" is kept like any other character,
      // and reading goes on right behind it.
      const std::size_t end = text.find('>', at);
      if (end != text.npos && looks.Read(text.substr(at + 1, end - at - 1))) {
        at = end + 1;
        continue;
      }
    }
    const std::size_t next = NextCharacter(text, at);
    // Leaves out carriage returns, so that only the line feed of a Windows line end remains.
    if (text[at] != '\r') {
      marked.characters += ToUtf32(text.substr(at, next - at));
      marked.places.push_back(static_cast<std::uint32_t>(at));
      marked.looks.push_back(looks.Current());
    }
    at = next;
  }
  // The end of a line is looked up as the place of the character after it, so the last line needs
  // this entry too. For "<size=20>a" the places are 9 and 10.
  marked.places.push_back(static_cast<std::uint32_t>(text.size()));
  return marked;
}

}  // namespace veloria
