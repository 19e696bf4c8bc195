#pragma once

#include <charconv>
#include <cstdint>
#include <string>
#include <string_view>

namespace veloria {

// Writes a number in decimal with at least `leastPlaces` and at most `mostPlaces` places, on request with commas
// between thousands. Halves are rounded away from zero, by their decimal digits: 2.345 becomes 2.35.
std::string FormatNumber(double value, int mostPlaces, int leastPlaces = 0, bool hasCommas = true);

inline std::string FormatInteger(std::int64_t value) { return FormatNumber(static_cast<double>(value), 0); }

// Reads a number, an int or a double, that makes up the whole text except for blanks around it. A double may contain
// commas. Throws Error if there is no such number.
template <typename Number>
Number ParseNumber(std::string text);

// These functions read a number with a fraction at the beginning of a text, exactly as std::from_chars does. The
// standard library of browsers has no such function.
std::from_chars_result ReadFraction(const char* begin, const char* end, double& number);
std::from_chars_result ReadFraction(const char* begin, const char* end, float& number);

// Reads a whole number from a text that may be anything. Gives -1 for every text that is no whole number.
int IntegerOrNone(std::string_view text);

// Rounds a number to the nearest integer. Halves go to the even neighbour.
int RoundHalfToEven(double value);

// Cuts off a number's fraction. A number that doesn't fit into an int, such as infinity, gives the smallest int.
int TruncateToInt(double value);

}  // namespace veloria
