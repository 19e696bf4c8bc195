#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace veloria {

// Unreadable bytes become U+FFFD, one for each.
std::u32string ToUtf32(std::string_view text);
std::string ToUtf8(std::u32string_view text);
// The byte at which the character after the one at byte `at` begins.
std::size_t NextCharacter(std::string_view text, std::size_t at);

// Several characters can be one sign to its reader: a flag, a family, a thumb with its skin tone. Where the sign after
// the one at `at` begins.
std::size_t NextSign(std::string_view text, std::size_t at);
std::size_t NextSign(std::u32string_view text, std::size_t at);
// The longest beginning of at most `length` characters that cuts no sign in two.
std::u32string_view WholeSigns(std::u32string_view text, std::size_t length);

// Text limits count UTF-16 units, in which rare characters and most emojis take two.
std::size_t Utf16Length(std::string_view text);
// `count` units from `begin` on, without cutting a sign in two: one that would be cut at the end is left out.
std::string Utf16Part(std::string_view text, std::size_t begin, std::size_t count = std::string_view::npos);

}  // namespace veloria
