/*
 * Reads a version's numbers from left to right and throws at the first part that doesn't fit.
 */
#include "base/Version.h"

#include <charconv>
#include <string>

#include "base/Error.h"

namespace veloria {

std::vector<int> ParseVersion(std::string_view text) {
  std::vector<int> numbers;
  const char* at = text.data();
  const char* const end = at + text.size();
  while (true) {
    int number = 0;
    const auto [rest, error] = std::from_chars(at, end, number);
    // `from_chars` accepts a minus sign, so negative numbers are refused here.
    if (error != std::errc() || number < 0) break;
    numbers.push_back(number);
    // "3.5" returns {3, 5} here, but "3" goes on to the throw.
    if (rest == end && numbers.size() >= 2 && numbers.size() <= 4) return numbers;
    if (rest == end || *rest != '.') break;
    at = rest + 1;
  }
  throw Error("\"" + std::string(text) + "\" is no version");
}

}  // namespace veloria
