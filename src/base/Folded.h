#pragma once

#include <string>
#include <string_view>

namespace veloria {

// Folds a text so that it can be compared with others: texts that look alike to a reader become equal, whatever
// keyboard they were typed on. Arabic letters become Persian, all digits Latin, and capitals small. Blanks, invisible
// characters and marks on letters are left out. If nothing remains, the text says nothing. A folded text is never shown
// or stored.
std::string Folded(std::string_view text);

// Folds a single character. Gives 0 for one that is left out; only blanks stay, for callers that look for words.
char32_t Folded(char32_t sign);

}  // namespace veloria
