#pragma once

#include <string>
#include <string_view>

namespace veloria {

// Prepares a Persian text for the component `Text`, which draws characters as they stand: letters take their joined
// shapes, and those of every line are put in the order in which they are drawn from left to right. Latin words and
// numbers keep their own order, and lines stay where they are. The component `RtlText` needs no such preparation.
std::string ShapePersian(std::string_view text);

// Puts Persian digits in the place of 0 to 9 in a paragraph that is about to be drawn. Words with a Latin letter keep
// theirs, and so does a whole paragraph in Latin letters: "Guest12", "I have 3 aces".
void UsePersianDigits(std::u32string& drawn);

}  // namespace veloria
