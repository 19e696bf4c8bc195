#pragma once

#include <string>
#include <string_view>

namespace veloria {

// Makes a stranger's words fit to be shown. Characters that would turn or hide the text around them are removed, and a
// text that would fill the whole screen is cut.
std::string OnlyWords(std::string_view text);
// The beginning of a quoted message, in one line. A message of exactly `length` characters stays whole only if
// `mayFill` is set.
std::string ShortQuote(std::string_view text, std::size_t length = 12, bool mayFill = false);

}  // namespace veloria
