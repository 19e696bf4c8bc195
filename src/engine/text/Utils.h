#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "base/Random.h"

namespace veloria {

// Small functions that belong to no other class.
class Utils {
 public:
  // A short random name such as "4k0b7q1z": up to six digits, each followed by a letter. No letter comes twice.
  static std::string CreateId(Random& random);
  // The numbers from 0 up to, but not including, `num`, in random order.
  static std::vector<int> RandomList(int num, Random& random);
  // Picks up to `max` random letters from a text. Each letter of the text is picked at most once.
  static std::string RandomList(const std::string& text, int max, Random& random);

  // Turns the buttons for two opposite directions, such as left and right, into -1, 0 or 1. If both are held, the one
  // that was pressed later wins. `firstSign` remembers the first one from call to call; the caller sets it to 0 at the
  // start.
  static int InputProcess(bool positive, bool negative, int& firstSign);

  // The hardware address of the first network device in use, such as "00163E5A0B1C", or an empty text.
  static std::string GetMacAddress();

  // Converts seconds to ticks of 100 nanoseconds.
  static std::int64_t SecondToTicks(int seconds) { return std::int64_t{seconds} * 10'000'000; }
};

// Cuts a text into lines of `wordNum` words each, for labels of a fixed height.
class WordSplitter {
 public:
  static std::string SplitTheWord(const std::string& textToSplit, int wordNum);
};

// Reads the pairs of a query such as "?a=1&b=%20x" and unescapes them. A part without "=" is a value without a name.
std::vector<std::pair<std::string, std::string>> ParseQueryString(std::string_view query);

}  // namespace veloria
