#pragma once

#include <string>
#include <string_view>

namespace veloria {

// Words of strangers as they may be shown: without signs that turn or hide what stands around them, and never so long
// that nothing else is to be seen.
std::string OnlyWords(std::string_view text);
// The first words of a quoted message, in one line. One of just this length stays whole only where it `mayFill` it.
std::string ShortQuote(std::string_view text, std::size_t length = 12, bool mayFill = false);

}  // namespace veloria
