#pragma once

#include <set>

#include "engine/Describe.h"
#include "ui/lists/ListController.h"

namespace veloria {

// A long list or grid. `Item` is the type of its data. `Cell` is the component that shows one item and has a function
// `void SetData(const Item&)`. `Key` is the member of an item, or a function, by which items are told apart. README.md
// has an example.
template <typename Item, typename Cell, auto Key = nullptr>
class PooledList : public ListController {
 public:
  Ref<Cell> cell;  // the template that is copied for each visible item of the list

  const std::vector<Item>& GetData() const { return data_; }

  // Replaces all items of the list.
  void LoadData(std::vector<Item> items, Reload how = Reload::FromStart) {
    Remember();
    data_ = std::move(items);
    OnFilled(how);
  }
  void SetEmpty() { LoadData({}); }

  // Adds another page of items at the end of the list. Items that the list already contains are left out. If the player
  // is waiting at the end of the list, it scrolls on to the new items.
  void AddData(std::vector<Item> page) {
    std::set<KeyType> known;
    for (const Item& item : data_) known.insert(KeyOf(item));
    std::erase_if(page, [&](const Item& item) { return !known.insert(KeyOf(item)).second; });
    AddPage(std::move(page));
  }

  // The following functions change the list without moving the visible items, even while the player is scrolling.
  void Append(std::vector<Item> items) { Insert(static_cast<int>(data_.size()), std::move(items)); }
  void Prepend(std::vector<Item> items) { Insert(0, std::move(items)); }
  void Change(int index, Item item) {
    data_.at(static_cast<std::size_t>(index)) = std::move(item);
    OnChanged(index);
  }
  void Remove(int index, int count = 1) {
    // If the list has too few items, `at` throws an exception here, before anything is removed.
    static_cast<void>(data_.at(static_cast<std::size_t>(index + count - 1)));
    Remember();
    data_.erase(data_.begin() + index, data_.begin() + index + count);
    OnRemoved(index, count);
  }

  // The index of the first item with this key; -1 if there is none.
  template <typename Wanted>
  int IndexOf(const Wanted& key) const {
    const auto found = std::find_if(data_.begin(), data_.end(), [&](const Item& item) { return KeyOf(item) == key; });
    return found == data_.end() ? -1 : static_cast<int>(found - data_.begin());
  }
  // Scrolls to the item with this key; does nothing when there is none.
  template <typename Wanted>
  void JumpTo(const Wanted& key, float seconds = 0.005f) {
    JumpToItem(IndexOf(key), seconds);
  }

  static void Describe(Type& type) {
    ListController::Describe(type);
    VELORIA_FIELDS(PooledList, cell);
  }

 protected:
  // Shows an item's data in its cell. Derived classes can override this function, for example to set what happens when
  // the player taps the cell.
  virtual void Show(Cell& view, const Item& item) {
    if constexpr (requires { view.SetData(item); }) {
      view.SetData(item);
    } else {
      throw Error(GetType().name + " must override Show");
    }
  }
  // The template of an item. Override this function if items look different. Each template must have a component of the
  // type `Cell`.
  virtual const Ref<Cell>& TemplateFor(const Item&) const { return cell; }
  // The length of an item. Override this function if the items have different lengths; 0 stands for the length of the
  // template.
  virtual float SizeOf(const Item&) const { return 0; }

  void AddPage(std::vector<Item> page) {
    const int before = ItemCount();
    Remember();
    data_.insert(data_.end(), std::make_move_iterator(page.begin()), std::make_move_iterator(page.end()));
    OnPage(before);
  }

 private:
  static decltype(auto) KeyOf(const Item& item) {
    static_assert(!std::is_null_pointer_v<decltype(Key)>, "name the member that tells the items apart");
    return std::invoke(Key, item);
  }
  using KeyType = typename decltype([] {
    if constexpr (std::is_null_pointer_v<decltype(Key)>) {
      return std::type_identity<int>();
    } else {
      return std::type_identity<std::remove_cvref_t<std::invoke_result_t<decltype(Key), const Item&>>>();
    }
  }())::type;

  void Insert(int at, std::vector<Item> items) {
    const int count = static_cast<int>(items.size());
    Remember();
    data_.insert(data_.begin() + at, std::make_move_iterator(items.begin()), std::make_move_iterator(items.end()));
    OnAdded(at, count);
  }
  const Item& At(int item) const { return data_[static_cast<std::size_t>(item)]; }

  int ItemCount() const final { return static_cast<int>(data_.size()); }
  Object& TemplateOf(int item) const final { return TemplateFor(At(item))->GetObject(); }
  void Fill(Object& copy, int item) final { Show(copy.Get<Cell>(), At(item)); }
  float LengthOf(int item) const final { return SizeOf(At(item)); }
  std::size_t MarkOf(int item) const final {
    if constexpr (std::is_null_pointer_v<decltype(Key)>) {
      return 0;
    } else {
      using Hashed = std::conditional_t<std::is_convertible_v<KeyType, std::string_view>, std::string_view, KeyType>;
      return std::hash<Hashed>()(KeyOf(At(item)));
    }
  }

  std::vector<Item> data_;
};

}  // namespace veloria
