#pragma once

#include <string>
#include <vector>

namespace veloria {

// Decides where the lines of a paragraph end. It needs the characters in reading order, and their widths.
class LineBreaker {
 public:
  struct Line {
    std::size_t begin;
    std::size_t end;
  };
  struct Lines {
    std::vector<Line> all;
    bool tearsWords = false;  // whether a word had to be split because it is longer than a line
  };

  LineBreaker(std::u32string characters, std::vector<float> widths)
      : characters_(std::move(characters)), widths_(std::move(widths)) {}

  // Breaks the paragraph so that each line holds as many words as possible. `room` is the width of a line; 0 means that
  // there is no limit.
  Lines Fill(float room) const;
  // Breaks the paragraph into as many lines as `Fill` does, but avoids a last line with only one word if the line
  // before it can give another word. With `isEven` each sentence gets its own line if that needs no more lines;
  // otherwise all lines become about equally long.
  Lines Arrange(float room, bool isEven) const;

 private:
  bool IsBreak(std::size_t i) const;
  std::vector<Line> Sentences() const;
  float Width(std::size_t begin, std::size_t end) const;
  // The index of the first letter of the last word before `end`. If the line begins within this word, the index at
  // which the line begins.
  std::size_t WordBefore(std::size_t end, std::size_t lineBegin) const;
  void JoinLoneWord(Line& above, Line& last, float room) const;

  std::u32string characters_;
  std::vector<float> widths_;
};

}  // namespace veloria
