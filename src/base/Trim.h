#pragma once

#include <algorithm>
#include <string_view>

namespace veloria {

// The text without what stands at its ends: white space, unless something else is named.
constexpr std::string_view Trim(std::string_view text, std::string_view dropped = " \t\n\v\f\r") {
  text.remove_prefix(std::min(text.find_first_not_of(dropped), text.size()));
  return text.substr(0, text.find_last_not_of(dropped) + 1);
}

}  // namespace veloria
