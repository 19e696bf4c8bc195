#pragma once

#include <algorithm>

namespace veloria {

// Finds the first item whose `member` has this value. Gives null if there is none.
template <typename Items, typename Member, typename Value>
auto* FindBy(Items& items, Member member, const Value& value) {
  const auto found = std::ranges::find(items, value, member);
  return found == std::ranges::end(items) ? nullptr : &*found;
}

}  // namespace veloria
