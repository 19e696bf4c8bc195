#pragma once

#include "engine/Describe.h"
#include "ui/lists/PooledList.h"

namespace veloria {

// Splits items into full rows of `count`, and a last row with the rest.
template <typename Item>
std::vector<std::vector<Item>> GroupIntoRows(std::vector<Item> items, int count) {
  std::vector<std::vector<Item>> rows;
  for (Item& item : items) {
    if (rows.empty() || static_cast<int>(rows.back().size()) == count) rows.emplace_back();
    rows.back().push_back(std::move(item));
  }
  return rows;
}

// A list in which one cell shows a whole row of items, for example a page of a book. The cell has a function `void
// SetData(const std::vector<Item>&)`. If there are no items, one empty row is shown. Simple grids can use PooledList
// instead.
template <typename Item, typename Cell, auto Key>
class RowList : public PooledList<std::vector<Item>, Cell> {
 public:
  int itemsPerRow = 4;

  void LoadData(const std::vector<Item>& items, Reload how = Reload::FromStart) {
    auto rows = GroupIntoRows(items, itemsPerRow);
    if (rows.empty()) rows.emplace_back();
    Base::LoadData(std::move(rows), how);
  }
  // Adds the next page of items as new rows. Items that are already in the list are left out.
  void AddData(std::vector<Item> page) {
    const auto isListed = [&](const Item& item) {
      return std::any_of(this->GetData().begin(), this->GetData().end(), [&](const std::vector<Item>& row) {
        return std::any_of(row.begin(), row.end(),
                           [&](const Item& other) { return std::invoke(Key, other) == std::invoke(Key, item); });
      });
    };
    std::erase_if(page, isListed);
    Base::AddPage(GroupIntoRows(std::move(page), itemsPerRow));
  }
  static void Describe(Type& type) {
    Base::Describe(type);
    VELORIA_FIELDS(RowList, itemsPerRow);
  }

 private:
  using Base = PooledList<std::vector<Item>, Cell>;
};

}  // namespace veloria
