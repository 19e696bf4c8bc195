#pragma once

#include <string>
#include <string_view>

namespace veloria {

// Prepares a Persian text for the component `Text`, which draws characters as they stand: letters take their joined
// shapes, and those of every line are put in the order in which they are drawn from left to right. Latin words and
// numbers keep their own order, and lines stay where they are. The component `RtlText` needs no such preparation.
std::string ShapePersian(std::string_view text);

// Replaces the digits 0 to 9 by Persian ones, with their point and percent sign, in a paragraph that is about to be
// drawn. Digits in a word with a Latin letter stay, as in "Guest12", and so do all digits in a paragraph that is
// written in Latin letters, as in "I have 3 aces".
void UsePersianDigits(std::u32string& drawn);

}  // namespace veloria
