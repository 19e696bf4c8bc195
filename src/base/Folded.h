#pragma once

#include <string>
#include <string_view>

namespace veloria {

// How texts are compared that people have typed: two that look alike to their readers fold alike, whatever keyboard
// they were typed on. Persian letters stand for Arabic ones, Latin digits for all others, small letters for capitals;
// blanks, invisible signs and marks on letters are left out. A text that folds to nothing says nothing. Never show or
// store it.
std::string Folded(std::string_view text);

// The same for one sign: 0 when it is left out. Only blanks stay, for who looks for words.
char32_t Folded(char32_t sign);

}  // namespace veloria
