/*
 * Turns numbers into text and back. Formatting rounds the shortest decimal digits that stand for
 * the double, not its binary value. Parsing insists that the whole text is used up, and otherwise
 * throws or gives -1.
 */
#include "base/Numbers.h"

#include <charconv>
#include <cmath>
#include <limits>

#include "base/Error.h"
#include "base/Trim.h"

namespace veloria {

std::string FormatNumber(double value, int mostPlaces, int leastPlaces, bool hasCommas) {
  char buffer[400];
  char* end = std::to_chars(buffer, buffer + sizeof buffer, std::abs(value), std::chars_format::fixed).ptr;
  std::string whole(buffer, end);
  std::string places;
  if (const std::size_t point = whole.find('.'); point != std::string::npos) {
    places = whole.substr(point + 1);
    whole.resize(point);
  }
  const auto most = static_cast<std::size_t>(mostPlaces);
  if (places.size() > most) {
    const bool roundsUp = places[most] >= '5';
    places.resize(most);
    // Rounds a decimal number up: adds one to its last digit and carries to the left as far as needed.
    std::string digits = "0" + whole + places;
    // The extra zero in front takes the last carry: 9.99 with one place is "099", becomes "100"
    // and splits into "10" and "0".
    for (std::size_t i = digits.size(); roundsUp && i-- > 0;) {
      if (digits[i] != '9') {
        ++digits[i];
        break;
      }
      digits[i] = '0';
    }
    places = digits.substr(digits.size() - most);
    whole = digits.substr(0, digits.size() - most);
    if (whole.size() > 1 && whole[0] == '0') whole.erase(0, 1);
  }
  while (places.size() > static_cast<std::size_t>(leastPlaces) && places.back() == '0') places.pop_back();
  places.resize(std::max(places.size(), static_cast<std::size_t>(leastPlaces)), '0');
  // Keeps the minus sign off a number that was rounded to zero, such as -0.001 with two places.
  const bool isZero = (whole + places).find_first_not_of('0') == std::string::npos;
  if (hasCommas) {
    // Goes from right to left: 1234567 becomes 1234,567 and then 1,234,567.
    for (std::size_t i = whole.size(); i > 3; i -= 3) whole.insert(i - 3, ",");
  }
  return (value < 0 && !isZero ? "-" : "") + whole + (places.empty() ? "" : "." + places);
}

template <typename Number>
Number ParseNumber(std::string text) {
  text = std::string(Trim(text));
  // An int keeps its commas, so "1,234" is refused as an int.
  if (std::is_same_v<Number, double>) std::erase(text, ',');
  if (text.starts_with('+')) text.erase(0, 1);
  Number number = 0;
  const char* end = text.data() + text.size();
  const auto read = [&] {
    if constexpr (std::is_same_v<Number, double>) {
      return ReadFraction(text.data(), end, number);
    } else {
      return std::from_chars(text.data(), end, number);
    }
  };
  const auto [rest, error] = read();
  if (text.empty() || error != std::errc() || rest != end) throw Error("\"" + text + "\" is not such a number");
  return number;
}
// The template's body is visible only here, so each number type in use needs such a line.
template int ParseNumber<int>(std::string text);
template double ParseNumber<double>(std::string text);

int IntegerOrNone(std::string_view text) {
  int number = -1;
  const char* end = text.data() + text.size();
  // Blanks aren't trimmed, and a number too large for an int also gives -1.
  const auto result = std::from_chars(text.data(), end, number);
  return result.ec == std::errc() && result.ptr == end ? number : -1;
}

int RoundHalfToEven(double value) { return TruncateToInt(std::nearbyint(value)); }

int TruncateToInt(double value) {
  // The bounds lie one beyond the range of int, since -2147483648.9 still cuts off to a fitting
  // value. NaN fails both comparisons and so gives the smallest int, too.
  if (!(value > -2147483649.0 && value < 2147483648.0)) return std::numeric_limits<int>::min();
  return static_cast<int>(value);
}

}  // namespace veloria
