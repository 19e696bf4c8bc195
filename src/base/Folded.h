#pragma once

#include <string>
#include <string_view>

namespace veloria {

// Simplifies a text for comparisons, so that texts that look alike become equal, whatever keyboard they were typed on.
// Arabic letters become Persian ones, all digits Latin, and capitals small; spaces, invisible characters and accents
// are removed. The result may be empty, and is only for comparing, never for showing or storing.
std::string Folded(std::string_view text);

// Simplifies a single character for comparisons. Returns 0 for an invisible character or an accent. Spaces are kept, so
// that callers can find the words of a text.
char32_t Folded(char32_t sign);

}  // namespace veloria
