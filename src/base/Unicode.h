#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace veloria {

// Converts UTF-8 to UTF-32. Each unreadable byte becomes U+FFFD.
std::u32string ToUtf32(std::string_view text);
std::string ToUtf8(std::u32string_view text);
// The byte of a UTF-8 text at which the next character begins, after the one that begins at byte `at`.
std::size_t NextCharacter(std::string_view text, std::size_t at);

// Returns where the next visible sign of a text begins, after the one at `at`. A sign can consist of several Unicode
// characters, such as a flag or a thumb with a skin tone.
std::size_t NextSign(std::string_view text, std::size_t at);
std::size_t NextSign(std::u32string_view text, std::size_t at);
// The longest beginning of a text that has at most `length` characters and doesn't end in the middle of an emoji.
std::u32string_view WholeSigns(std::u32string_view text, std::size_t length);

// The length of a text in UTF-16 units, by which text limits count. Rare characters and most emojis take two units.
std::size_t Utf16Length(std::string_view text);
// Returns a part of a text: `count` UTF-16 units, starting at the unit `begin`. An emoji that would be cut in two at
// the end is left out.
std::string Utf16Part(std::string_view text, std::size_t begin, std::size_t count = std::string_view::npos);

}  // namespace veloria
