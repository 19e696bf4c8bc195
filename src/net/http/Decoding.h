#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace veloria::http {

// Whether two names are the same in any letter case.
bool IsSame(std::string_view a, std::string_view b);

// Undoes the codings that a "Content-Encoding" header lists, beginning with the last one. Unknown codings are skipped.
// Throws Error if the bytes are damaged or would unpack to more than `limit`.
std::string Unpack(std::string bytes, std::string_view contentEncoding, std::size_t limit);

// Converts a body to UTF-8. An unknown charset is taken for UTF-8, with a warning in the log.
std::string DecodeText(std::string bytes, std::string_view contentType);

}  // namespace veloria::http
