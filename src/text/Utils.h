#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "base/Random.h"

namespace veloria {

// Small things that no other class is for.
class Utils {
 public:
  // A short name such as "4k0b7q1z": up to six digits, each followed by a letter; no letter comes twice.
  static std::string CreateId(Random& random);
  // The numbers from 0 up to, but not including, `num`, in an order by chance.
  static std::vector<int> RandomList(int num, Random& random);
  // Some letters of a text, none from the same place twice.
  static std::string RandomList(const std::string& text, int max, Random& random);

  // -1, 0 or 1 for two opposing buttons: the one pressed later wins as long as it is held. The caller keeps `tampSign`
  // between the calls, 0 at first.
  static int InputProcess(bool positive, bool negative, int& tampSign);

  // The address of the first network device that is in use, as "00163E5A0B1C"; empty when there is none.
  static std::string GetMacAddress();

  // In steps of 100 nanoseconds.
  static std::int64_t SecondToTicks(int seconds) { return std::int64_t{seconds} * 10'000'000; }
};

// Cuts a text into rows of so many words, for labels of a fixed height.
class WordSplitter {
 public:
  static std::string SplitTheWord(const std::string& textToSplit, int wordNum);
};

// The pairs of "?a=1&b=%20x", unescaped. What has no "=" is a value without a name.
std::vector<std::pair<std::string, std::string>> ParseQueryString(std::string_view query);

}  // namespace veloria
