#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace veloria {

// A number in decimal with at most and at least so many places, optionally with commas between thousands. Halves round
// away from zero as they stand in decimal: 2.345 becomes 2.35.
std::string FormatNumber(double value, int mostPlaces, int leastPlaces = 0, bool hasCommas = true);

inline std::string FormatInteger(std::int64_t value) { return FormatNumber(static_cast<double>(value), 0); }

// The number, an int or a double, that is the whole text but for blanks around it. A double may have commas. Throws
// Error when there is none.
template <typename Number>
Number ParseNumber(std::string text);

// The same for texts that may be anything: -1 stands for all that is no whole number.
int IntegerOrNone(std::string_view text);

// The nearest integer, halves to the even neighbour.
int RoundHalfToEven(double value);

// Cuts the fraction off. What doesn't fit, infinity too, gives the smallest integer.
int TruncateToInt(double value);

}  // namespace veloria
