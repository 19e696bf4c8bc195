#include "engine/draw/TextLayout.h"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <unordered_map>

#include "base/Unicode.h"
#include "engine/draw/LineBreaker.h"
#include "engine/draw/Persian.h"
#include "engine/draw/Tags.h"

namespace veloria {

namespace {

constexpr char32_t pictureMark = 0xFE0F;  // an invisible character that makes the symbol before it look like an emoji

// Calculates the positions of a text's letters for one font size, paragraph by paragraph.
class Builder {
 public:
  Builder(const MarkedText& text, const TextStyle& style, float shrinking)
      : text_(text), style_(style), shrinking_(shrinking) {
    layout_.looks = text.allLooks;
    std::size_t begin = 0;
    while (true) {
      const std::size_t end = std::min(text.characters.find(U'\n', begin), text.characters.size());
      AddParagraph(begin, end);
      if (end == text.characters.size()) break;
      begin = end + 1;
    }
  }

  TextLayout Take() { return std::move(layout_); }

 private:
  float SizeOf(std::size_t character) const {
    const float own = text_.allLooks[text_.looks[character]].size;
    return (own > 0 ? own : style_.fontSize) * shrinking_;
  }

  void AddParagraph(std::size_t begin, std::size_t end) {
    begin_ = begin;
    const std::u32string characters = text_.characters.substr(begin, end - begin);
    if (style_.isLogical) {
      paragraph_ = ShapeParagraph(characters, style_.start);
    } else {
      paragraph_ = {.characters = characters};
      std::replace_if(paragraph_.characters.begin(), paragraph_.characters.end(), IsInvisible,
                      ShapedParagraph::nothing);
    }
    if (style_.hasPersianDigits) UsePersianDigits(paragraph_.characters);
    glyphs_.assign(characters.size(), Glyph{});
    JoinEmojis(characters);
    widths_.clear();
    for (std::size_t i = 0; i < characters.size(); ++i) {
      const char32_t character = paragraph_.characters[i];
      const bool isDrawn = character != ShapedParagraph::nothing;
      const bool isPicture = i + 1 < characters.size() && characters[i + 1] == pictureMark && character > 0xFF;
      if (isDrawn && !glyphs_[i].index) glyphs_[i] = Fonts::Get().Find(character, style_.font, isPicture);
      widths_.push_back(isDrawn && !IsMark(character) ? Fonts::Get().Measure(glyphs_[i]).advance * SizeOf(begin + i)
                                                      : 0);
    }
    Wrap(characters);
  }

  // Several characters may form one emoji, such as a flag or a family. The emoji then takes the place of the first
  // character, and the others aren't drawn.
  void JoinEmojis(std::u32string_view characters) {
    for (std::size_t i = 0, next = 0; i < characters.size(); i = next) {
      next = NextSign(characters, i);
      // A character followed only by a variation selector, which chooses between text and emoji style, isn't a joined
      // emoji.
      const bool isJoined = next - i > 2 || (next - i == 2 && characters[i + 1] > 0xFFFF);
      if (!isJoined || paragraph_.characters[i] == ShapedParagraph::nothing) continue;
      glyphs_[i] = Fonts::Get().FindJoined(characters.substr(i, next - i));
      if (!glyphs_[i].index) continue;
      std::fill(paragraph_.characters.begin() + i + 1, paragraph_.characters.begin() + next, ShapedParagraph::nothing);
    }
  }

  void Wrap(std::u32string characters) {
    const std::size_t count = characters.size();
    std::vector<float> widths = widths_;
    // If the letters of a Persian text are already in the order in which they are drawn, its first words stand at its
    // end. Then the text is reversed before its lines are broken.
    const bool isTurned = !style_.isLogical && std::ranges::any_of(characters, IsJoinedLetter);
    if (isTurned) {
      std::ranges::reverse(characters);
      std::ranges::reverse(widths);
    }
    const LineBreaker breaker(std::move(characters), std::move(widths));
    // While somebody is writing a text, each line simply takes as many words as fit. Lines of equal length would let
    // the words jump at each letter.
    const bool isWritten = style_.start == LineStart::ByWords;
    const LineBreaker::Lines lines =
        isWritten ? breaker.Fill(style_.wrapWidth) : breaker.Arrange(style_.wrapWidth, style_.isCentred);
    layout_.tearsWords |= lines.tearsWords;
    for (const auto& [begin, end] : lines.all) {
      if (isTurned) {
        AddLine(count - end, count - begin);
      } else {
        AddLine(begin, end);
      }
    }
  }

  void AddLine(std::size_t begin, std::size_t end) {
    TextLayout::Line line{};
    line.begin = layout_.glyphs.size();
    line.isRightToLeft = paragraph_.isRightToLeft;
    line.firstPlace = text_.places[begin_ + begin];
    line.lastPlace = text_.places[begin_ + end];
    float largest = begin == end ? style_.fontSize * shrinking_ : 0;
    float x = 0;
    std::size_t letter = layout_.glyphs.size();
    for (const int i : paragraph_.VisualOrder(begin, end)) {
      const std::size_t character = begin_ + i;
      const float size = SizeOf(character);
      largest = std::max(largest, size);
      if (paragraph_.characters[i] == ShapedParagraph::nothing) continue;
      const bool isRightToLeft = !paragraph_.levels.empty() && paragraph_.levels[i] % 2 == 1;
      TextLayout::Placed placed{glyphs_[i],   size, x, 0, widths_[i], text_.places[character], text_.looks[character],
                                isRightToLeft};
      if (IsMark(paragraph_.characters[i]) && letter < layout_.glyphs.size()) {
        PutOn(layout_.glyphs[letter], placed);
      } else {
        letter = layout_.glyphs.size();
      }
      layout_.glyphs.push_back(placed);
      x += widths_[i];
    }
    line.end = layout_.glyphs.size();
    line.width = x;
    line.top = layout_.size.y;
    line.height = largest * style_.lineHeight;
    // Places the base line, on which the letters stand, so that digits lie in the middle of the line's height.
    line.baseLine = line.top + (line.height + Fonts::digitHeight * largest) / 2;
    layout_.size = {std::max(layout_.size.x, x), line.top + line.height};
    layout_.lines.push_back(line);
  }

  // Puts an accent or vowel mark over or under the middle of its letter, without touching the letter.
  static void PutOn(const TextLayout::Placed& letter, TextLayout::Placed& mark) {
    const Fonts::Measures& below = Fonts::Get().Measure(letter.glyph);
    const Fonts::Measures& own = Fonts::Get().Measure(mark.glyph);
    mark.x = letter.x + (below.left + below.right - own.left - own.right) / 2 * mark.size;
    constexpr float gap = 0.04f;
    const bool isAbove = own.bottom + own.top > 0.4f;
    mark.rise =
        (isAbove ? std::max(0.0f, below.top + gap - own.bottom) : std::min(0.0f, below.bottom - gap - own.top)) *
        mark.size;
  }

  const MarkedText& text_;
  const TextStyle& style_;
  const float shrinking_;
  TextLayout layout_;
  // The members below describe the paragraph whose letters are being placed.
  std::size_t begin_ = 0;
  ShapedParagraph paragraph_;
  std::vector<Glyph> glyphs_;
  std::vector<float> widths_;
};

// Shortens a text until it fits, as the function `fits` decides, and adds dots at its end. A text that fits stays
// whole.
template <typename Fits>
std::string CutToFit(const std::string& text, Fits fits) {
  if (fits(text)) return text;
  const std::u32string characters = ToUtf32(text);
  const auto part = [&](std::size_t length) { return ToUtf8(WholeSigns(characters, length)) + "…"; };
  std::size_t fitting = 0;
  for (std::size_t tooLong = characters.size(); fitting + 1 < tooLong;) {
    const std::size_t middle = (fitting + tooLong) / 2;
    (fits(part(middle)) ? fitting : tooLong) = middle;
  }
  return part(fitting);
}

TextLayout Build(std::string_view text, const TextStyle& style) {
  const MarkedText marked = ReadMarkedText(text, style.hasTags);
  TextLayout layout = Builder(marked, style, 1).Take();
  if (style.smallestSize <= 0) return layout;
  const auto isNarrow = [&](const TextLayout& made) { return made.size.x <= style.fit.x + 0.01f; };
  const auto isLow = [&](const TextLayout& made) { return made.size.y <= style.fit.y + 0.01f; };
  float size = style.fontSize;
  const auto shrinkUntil = [&](const auto& isGood) {
    while (!isGood() && size > style.smallestSize) {
      size = std::max(size - 1, style.smallestSize);
      layout = Builder(marked, style, size / style.fontSize).Take();
    }
  };
  shrinkUntil([&] { return isNarrow(layout) && isLow(layout); });
  if (layout.tearsWords) {
    const TextLayout torn = layout;
    const float tornSize = size;
    shrinkUntil([&] { return !layout.tearsWords; });
    // If a word is too long even at the smallest size, it is broken, and the text isn't shrunk for it.
    if (layout.tearsWords) {
      layout = torn;
      size = tornSize;
    }
  }
  // A text of a single line may be higher than its object, and is only shortened if it is too wide.
  const auto fits = [&](const TextLayout& made) { return isNarrow(made) && (made.lines.size() == 1 || isLow(made)); };
  if (fits(layout) || style.hasTags || !style.isLogical) return layout;
  const auto build = [&](const std::string& part) {
    return Builder(ReadMarkedText(part, false), style, size / style.fontSize).Take();
  };
  // Each line that is too wide is shortened by itself, so that a long name doesn't hide the lines below it.
  std::string shortened;
  std::istringstream lines{std::string(text)};
  for (std::string line; std::getline(lines, line);) {
    shortened += CutToFit(line, [&](const std::string& part) { return isNarrow(build(part)); }) + '\n';
  }
  shortened.pop_back();
  return build(CutToFit(shortened, [&](const std::string& part) { return fits(build(part)); }));
}

struct Key {
  std::string text;
  TextStyle style;
};
struct KeyView {
  std::string_view text;
  const TextStyle& style;
};
struct Hash {
  using is_transparent = void;
  static std::size_t Of(std::string_view text, const TextStyle& style) {
    // The width of a text may be below 0 until its page has a layout. A negative number can't be converted to an
    // unsigned integer directly, so it is converted to a signed one first.
    const auto mix = [](float value) { return static_cast<std::size_t>(static_cast<std::int64_t>(value * 64)); };
    return std::hash<std::string_view>()(text) ^ (mix(style.fontSize) * 31 + mix(style.wrapWidth) * 7919);
  }
  std::size_t operator()(const Key& key) const { return Of(key.text, key.style); }
  std::size_t operator()(const KeyView& key) const { return Of(key.text, key.style); }
};
struct Same {
  using is_transparent = void;
  template <typename A, typename B>
  bool operator()(const A& a, const B& b) const {
    return a.text == b.text && a.style == b.style;
  }
};

}  // namespace

std::shared_ptr<const TextLayout> TextLayout::Of(std::string_view text, const TextStyle& style) {
  static std::unordered_map<Key, std::shared_ptr<const TextLayout>, Hash, Same> known;
  constexpr std::size_t most = 4000;
  if (const auto found = known.find(KeyView{text, style}); found != known.end()) return found->second;
  if (known.size() >= most) known.clear();
  auto layout = std::make_shared<const TextLayout>(Build(text, style));
  known.emplace(Key{std::string(text), style}, layout);
  return layout;
}

}  // namespace veloria
