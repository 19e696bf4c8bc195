#pragma once

#include <algorithm>
#include <string_view>

namespace veloria {

// Removes white space, or the characters in `dropped`, from both ends of a text.
constexpr std::string_view Trim(std::string_view text, std::string_view dropped = " \t\n\v\f\r") {
  text.remove_prefix(std::min(text.find_first_not_of(dropped), text.size()));
  return text.substr(0, text.find_last_not_of(dropped) + 1);
}

}  // namespace veloria
