#pragma once

#include <string>
#include <vector>

namespace veloria {

// Finds out where the lines of a paragraph end. It knows each character in reading order, and how wide it is.
class LineBreaker {
 public:
  struct Line {
    std::size_t begin;
    std::size_t end;
  };
  struct Lines {
    std::vector<Line> all;
    bool tearsWords = false;  // where one is longer than a line
  };

  LineBreaker(std::u32string characters, std::vector<float> widths)
      : characters_(std::move(characters)), widths_(std::move(widths)) {}

  // Each line takes all words that find room; 0 is room for all.
  Lines Fill(float room) const;
  // As many lines as by Fill, but no word alone on the last one if the line above can spare another. `isEven` gives
  // each sentence a line if there are as many, and else makes them about equally long.
  Lines Arrange(float room, bool isEven) const;

 private:
  bool IsBreak(std::size_t i) const;
  std::vector<Line> Sentences() const;
  float Width(std::size_t begin, std::size_t end) const;
  // The beginning of the word that ends there, or the line's.
  std::size_t WordBefore(std::size_t end, std::size_t lineBegin) const;
  void JoinLoneWord(Line& above, Line& last, float room) const;

  std::u32string characters_;
  std::vector<float> widths_;
};

}  // namespace veloria
