#pragma once

#include <string>
#include <string_view>

namespace veloria {

// From logical order to display form: letters take their joined shapes and every line is put in the order in which it
// is drawn from left to right. Latin runs and numbers keep their own order; lines stay where they are. For classic
// text only: RtlText shapes itself.
std::string ShapePersian(std::string_view text);

// Puts Persian digits in the place of 0 to 9 in a paragraph that is about to be drawn. Words with a Latin letter keep
// theirs, and so does a whole paragraph in Latin letters: "Guest12", "I have 3 aces".
void UsePersianDigits(std::u32string& drawn);

}  // namespace veloria
