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

// Text limits count UTF-16 units, in which rare characters and most emojis take two.
std::size_t Utf16Length(std::string_view text);
// `count` units from `begin` on, without cutting a character in two: one that would be cut at the end is left out.
std::string Utf16Part(std::string_view text, std::size_t begin, std::size_t count = std::string_view::npos);

}  // namespace veloria
