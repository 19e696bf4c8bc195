#pragma once

#include <string>
#include <string_view>

namespace veloria {

// Cleans a text that another player has written, before it is shown: removes invisible characters that would change the
// writing direction of the texts around it, and cuts a text that would fill the whole screen.
std::string OnlyWords(std::string_view text);
// Shortens a chat message to its first characters, in one line, to quote it in an answer. A message of exactly `length`
// characters is only left whole if `mayFill` is set.
std::string ShortQuote(std::string_view text, std::size_t length = 12, bool mayFill = false);

}  // namespace veloria
