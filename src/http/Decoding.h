#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace veloria::http {

// Whether two names are one, however they are capitalised.
bool IsSame(std::string_view a, std::string_view b);

// Undoes the codings that a "Content-Encoding" lists, the last first; unknown ones are skipped. Throws Error when the
// bytes are damaged or would unpack to more than `limit`.
std::string Unpack(std::string bytes, std::string_view contentEncoding, std::size_t limit);

// The text of a body in UTF-8. An unknown charset is taken for UTF-8, with a warning.
std::string DecodeText(std::string bytes, std::string_view contentType);

}  // namespace veloria::http
