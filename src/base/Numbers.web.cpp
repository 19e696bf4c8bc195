#include <cmath>
#include <cstdlib>

#include "base/Numbers.h"

namespace veloria {

namespace {

// `convert` is std::strtod or std::strtof. These would also read blanks, a plus sign or hexadecimal digits, and need a
// text that ends with a zero. So they only get a copy of the characters that can belong to a decimal number.
template <typename Number>
std::from_chars_result Read(const char* begin, const char* end, Number& number,
                            Number (*convert)(const char*, char**)) {
  const std::string_view text(begin, static_cast<std::size_t>(end - begin));
  const bool isNegative = text.starts_with('-');
  const std::size_t first = isNegative ? 1 : 0;
  const std::size_t size = std::min(text.find_first_not_of("0123456789.eE+-", first), text.size());
  const std::string copy(text.substr(0, size));
  char* rest = nullptr;
  if (size > first && copy[first] != '+' && copy[first] != '-') {
    const Number read = convert(copy.c_str(), &rest);
    const std::ptrdiff_t length = rest - copy.c_str();
    if (length > 0) {
      if (std::isinf(read)) return {begin + length, std::errc::result_out_of_range};
      number = read;
      return {begin + length, std::errc()};
    }
  }
  return {begin, std::errc::invalid_argument};
}

}  // namespace

std::from_chars_result ReadFraction(const char* begin, const char* end, double& number) {
  return Read(begin, end, number, std::strtod);
}

std::from_chars_result ReadFraction(const char* begin, const char* end, float& number) {
  return Read(begin, end, number, std::strtof);
}

}  // namespace veloria
