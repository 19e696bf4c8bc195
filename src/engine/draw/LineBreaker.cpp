/*
 * Breaks a paragraph in two stages: `Fill` packs the lines one after another, and `Arrange`
 * improves the result without changing the number of lines. A line is a range of indices that
 * excludes its end, and the blank at which it breaks belongs to neither line. `characters_` and
 * `widths_` share their indices, so they must be equally long.
 */
#include "engine/draw/LineBreaker.h"

#include <numeric>
#include <string_view>

namespace veloria {

namespace {

// Punctuation marks that end a word, though many people write a space before them.
constexpr std::u32string_view wordEnds = U"!),.:;?،؛؟»…";
constexpr std::u32string_view sentenceEnds = U"!.;?؛؟…";

}  // namespace

bool LineBreaker::IsBreak(std::size_t i) const {
  const bool isBeforeEnd = i + 1 < characters_.size() && wordEnds.find(characters_[i + 1]) != wordEnds.npos;
  return characters_[i] == U' ' && !isBeforeEnd;
}

LineBreaker::Lines LineBreaker::Fill(float room) const {
  const std::size_t count = characters_.size();
  Lines lines;
  std::size_t first = 0;
  while (true) {
    std::size_t stop = first;
    std::size_t lastBlank = count;
    float width = 0;
    while (stop < count) {
      width += widths_[stop];
      // A blank may stick out of the line, and `stop > first` gives each line at least one
      // character, without which the loop would never end.
      if (room > 0 && width > room + 0.01f && characters_[stop] != U' ' && stop > first) break;
      if (IsBreak(stop)) lastBlank = stop;
      ++stop;
    }
    std::size_t next = stop;
    // With letters and blanks 1 wide and a room of 3, "ab cd" overflows at "c". The line then ends
    // at the blank, index 2, and the next begins at 3.
    if (stop < count && lastBlank != count) {
      stop = lastBlank;
      next = lastBlank + 1;
    } else if (stop < count) {
      lines.tearsWords = true;
    }
    lines.all.push_back({first, stop});
    if (next >= count) return lines;
    first = next;
  }
}

LineBreaker::Lines LineBreaker::Arrange(float room, bool isEven) const {
  Lines lines = Fill(room);
  const std::size_t count = lines.all.size();
  // A `room` of 0 ends here too, since it gives one line. Below, there are at least two lines and
  // a real limit.
  if (count == 1) return lines;
  if (isEven && !lines.tearsWords) {
    std::vector<Line> sentences = Sentences();
    const auto fits = [&](const Line& line) { return Width(line.begin, line.end) <= room; };
    if (sentences.size() == count && std::ranges::all_of(sentences, fits)) return {std::move(sentences)};
    // Finds the narrowest width at which the paragraph still fits into the same number of lines. At this width the
    // lines are about equally long.
    for (float tooNarrow = 0; room - tooNarrow > 1;) {
      // With a room of 100, 50 is tried first, and if that is too narrow, 75.
      const float middle = (room + tooNarrow) / 2;
      Lines narrower = Fill(middle);
      const bool isGood = narrower.all.size() == count && !narrower.tearsWords;
      if (isGood) lines = std::move(narrower);
      (isGood ? room : tooNarrow) = middle;
    }
  }
  JoinLoneWord(lines.all[count - 2], lines.all.back(), room);
  return lines;
}

std::vector<LineBreaker::Line> LineBreaker::Sentences() const {
  std::vector<Line> all;
  std::size_t first = 0;
  for (std::size_t i = 1; i < characters_.size(); ++i) {
    if (!IsBreak(i) || sentenceEnds.find(characters_[i - 1]) == sentenceEnds.npos) continue;
    all.push_back({first, i});
    first = i + 1;
  }
  all.push_back({first, characters_.size()});
  return all;
}

float LineBreaker::Width(std::size_t begin, std::size_t end) const {
  return std::accumulate(widths_.begin() + begin, widths_.begin() + end, 0.0f);
}

std::size_t LineBreaker::WordBefore(std::size_t end, std::size_t lineBegin) const {
  while (end > lineBegin && !IsBreak(end - 1)) --end;
  return end;
}

void LineBreaker::JoinLoneWord(Line& above, Line& last, float room) const {
  const std::size_t word = WordBefore(above.end, above.begin);
  const bool isAlone = above.end < last.begin && WordBefore(last.end, last.begin) == last.begin;
  // The line above must hold three words or more, or it would be left with a lone word itself. "aa
  // bb cc" and "dd" become "aa bb" and "cc dd".
  if (!isAlone || word == above.begin || WordBefore(word - 1, above.begin) == above.begin) return;
  if (Width(word, last.end) > room) return;
  last.begin = word;
  above.end = word - 1;
}

}  // namespace veloria
