/*
 * Passes both overloads on to std::from_chars, which ignores the locale and leaves `number`
 * unchanged on failure.
 */
#include "base/Numbers.h"

namespace veloria {

std::from_chars_result ReadFraction(const char* begin, const char* end, double& number) {
  return std::from_chars(begin, end, number);
}

std::from_chars_result ReadFraction(const char* begin, const char* end, float& number) {
  return std::from_chars(begin, end, number);
}

}  // namespace veloria
