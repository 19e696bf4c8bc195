#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

namespace veloria::models {

// A text, list or dictionary that can also be null, because other programs distinguish null from an empty value. Code
// that doesn't need the distinction can treat null as empty: looping over it and adding to it are always safe.
template <typename Base>
class Nullable : public Base {
 public:
  using Base::Base;
  Nullable() = default;
  Nullable(Base value) : Base(std::move(value)) {}
  Nullable(std::nullptr_t) : null_(true) {}
  // A value that was null stops being null when something is added to it. Copies that are made of it then aren't null
  // either.
  Nullable(const Nullable& other) : Base(other), null_(other.IsNull()) {}
  Nullable(Nullable&& other) noexcept : null_(other.IsNull()) { Base::operator=(std::move(static_cast<Base&>(other))); }
  Nullable& operator=(const Nullable& other) {
    null_ = other.IsNull();
    Base::operator=(other);
    return *this;
  }
  Nullable& operator=(Nullable&& other) noexcept {
    null_ = other.IsNull();
    Base::operator=(std::move(static_cast<Base&>(other)));
    return *this;
  }

  bool IsNull() const {
    if constexpr (isList) return null_ && this->capacity() == 0;
    return null_ && this->empty();
  }

 private:
  static constexpr bool isList = requires(Base base) { base.data()[0]; } && !std::is_same_v<Base, std::string>;

  bool null_ = false;
};

template <typename Base>
bool operator==(const Nullable<Base>& left, const Nullable<Base>& right) {
  return left.IsNull() == right.IsNull() && static_cast<const Base&>(left) == static_cast<const Base&>(right);
}

using Text = Nullable<std::string>;

template <typename Entry>
using List = Nullable<std::vector<Entry>>;

template <typename Key, typename Value>
using Dictionary = Nullable<std::map<Key, Value, std::less<>>>;

}  // namespace veloria::models
