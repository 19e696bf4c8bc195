#pragma once

#include <algorithm>
#include <vector>

namespace veloria::cosmetics {

// The place of the first item whose `member` has this value; -1 when there is none.
template <typename Item, typename Value>
int IndexOf(const std::vector<Item>& items, Value Item::*member, const Value& value) {
  const auto found = std::ranges::find(items, value, member);
  return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

// The first item whose `member` has this value; null when there is none.
template <typename Item, typename Value>
Item* Find(std::vector<Item>& items, Value Item::*member, const Value& value) {
  const auto found = std::ranges::find(items, value, member);
  return found == items.end() ? nullptr : &*found;
}

}  // namespace veloria::cosmetics
