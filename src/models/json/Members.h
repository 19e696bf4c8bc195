#pragma once

#include <concepts>
#include <initializer_list>
#include <limits>

#include "base/Enum.h"
#include "models/json/DateTime.h"
#include "models/json/Model.h"
#include "models/json/Reader.h"

namespace veloria::models {

// The functions that write a value of one type as JSON, read it and compare it.
struct Kind {
  void (*write)(Writer& out, const void* value);
  void (*read)(Reader& in, void* value);
  bool (*equal)(const void* left, const void* right);
};

template <typename T>
void WriteValue(Writer& out, const T& value);
template <typename T>
void ReadValue(Reader& in, T& value);

template <typename T>
inline constexpr Kind kindOf = {
    [](Writer& out, const void* value) { WriteValue(out, *static_cast<const T*>(value)); },
    [](Reader& in, void* value) { ReadValue(in, *static_cast<T*>(value)); },
    [](const void* left, const void* right) { return *static_cast<const T*>(left) == *static_cast<const T*>(right); }};

// An entry in a record's list of members. How the member is written and read as JSON follows from its type, unless a
// converter is given.
template <typename Owner>
struct Member {
  template <typename Value>
  Member(std::string_view key, Value Owner::* member, const Kind& kind = kindOf<Value>)
      : key(key), offset(OffsetOf(&(Sample().*member))), kind(&kind) {}

  std::string_view key;
  std::size_t offset;
  const Kind* kind;

 private:
  static const Owner& Sample() {
    static const Owner sample{};
    return sample;
  }
  static std::size_t OffsetOf(const void* member) {
    return static_cast<std::size_t>(static_cast<const char*>(member) - reinterpret_cast<const char*>(&Sample()));
  }
};

// All members of a record, in the order in which they are written as JSON: const Members Dice::members =
// MembersOf<Dice>({{"0", &Dice::value}, {"1", &Dice::rolledBy}});
class Members {
 public:
  template <typename Owner>
  explicit Members(std::initializer_list<Member<Owner>> members) {
    fields_.reserve(members.size());
    for (const Member<Owner>& member : members) Add(member.key, member.offset, *member.kind);
  }

  void Write(Writer& out, const void* model) const;
  void Read(Reader& in, void* model) const;
  bool Equal(const void* left, const void* right) const;

 private:
  struct Field {
    // In the JSON text, what is written before the member's value: a comma, the key in quotes, and a colon.
    std::string prefix;
    std::size_t offset;
    const Kind* kind;

    std::string_view Key() const { return std::string_view(prefix).substr(2, prefix.size() - 4); }
  };

  void Add(std::string_view key, std::size_t offset, const Kind& kind);
  const Field* Find(std::string_view key, std::size_t likely) const;

  std::vector<Field> fields_;
};

template <typename Owner>
Members MembersOf(std::initializer_list<Member<Owner>> members) {
  return Members(members);
}

template <NamedEnum T>
using EnumLimits = std::numeric_limits<std::underlying_type_t<T>>;

// The functions below write and read JSON for types that can be null: lists, dictionaries and optional records.

template <typename Entry>
void WriteValue(Writer& out, const List<Entry>& list) {
  if (list.IsNull()) return out.Null();
  out.Raw('[');
  for (bool first = true; const Entry& entry : list) {
    if (!std::exchange(first, false)) out.Raw(',');
    WriteValue(out, entry);
  }
  out.Raw(']');
}

template <typename Entry>
void ReadValue(Reader& in, List<Entry>& list) {
  if (in.Null()) {
    list = nullptr;
    return;
  }
  list = {};
  if (!in.Open('[')) return;
  do {
    in.Spend(sizeof(Entry));
    ReadValue(in, list.emplace_back());
  } while (in.More());
}

template <typename Key, typename Value>
void WriteValue(Writer& out, const Dictionary<Key, Value>& dictionary) {
  if (dictionary.IsNull()) return out.Null();
  out.Raw('{');
  for (bool first = true; const auto& [key, value] : dictionary) {
    if (!std::exchange(first, false)) out.Raw(',');
    if constexpr (NamedEnum<Key>) {
      out.Text(NameOf(key));
    } else {
      out.Text(key);
    }
    out.Raw(':');
    WriteValue(out, value);
  }
  out.Raw('}');
}

template <typename Key, typename Value>
void ReadValue(Reader& in, Dictionary<Key, Value>& dictionary) {
  if (in.Null()) {
    dictionary = nullptr;
    return;
  }
  dictionary = {};
  if (!in.Open('{')) return;
  do {
    in.Spend(sizeof(Key) + sizeof(Value));
    Key key{};
    if constexpr (NamedEnum<Key>) {
      key = static_cast<Key>(in.KeyEnum(NamesOf(key), EnumLimits<Key>::min(), EnumLimits<Key>::max()));
    } else {
      key = in.KeyText();
    }
    Value value{};
    ReadValue(in, value);
    dictionary.insert_or_assign(std::move(key), std::move(value));
  } while (in.More());
}

template <Model T>
void WriteValue(Writer& out, const std::optional<T>& model) {
  if (!model) return out.Null();
  T::members.Write(out, &*model);
}

template <Model T>
void ReadValue(Reader& in, std::optional<T>& model) {
  model.reset();
  if (!in.Null()) T::members.Read(in, &model.emplace());
}

// The functions below write and read JSON for all other types, such as numbers and texts.

template <typename T>
void WriteValue(Writer& out, const T& value) {
  if constexpr (Model<T>) {
    T::members.Write(out, &value);
  } else if constexpr (NamedEnum<T>) {
    out.Enum(NamesOf(value), static_cast<std::int64_t>(value));
  } else if constexpr (std::same_as<T, Text>) {
    value.IsNull() ? out.Null() : out.Text(value);
  } else if constexpr (std::same_as<T, DateTime>) {
    out.Text(value.ToString());
  } else if constexpr (std::same_as<T, bool>) {
    out.Bool(value);
  } else if constexpr (std::same_as<T, float>) {
    out.Float(value);
  } else {
    static_assert(std::integral<T>);
    out.Integer(value);
  }
}

template <typename T>
void ReadValue(Reader& in, T& value) {
  if constexpr (Model<T>) {
    T::members.Read(in, &value);
  } else if constexpr (NamedEnum<T>) {
    value = static_cast<T>(in.Enum(NamesOf(value), EnumLimits<T>::min(), EnumLimits<T>::max()));
  } else if constexpr (std::same_as<T, Text>) {
    if (in.Null()) {
      value = nullptr;
    } else {
      value = {};
      in.Text(value);
    }
  } else if constexpr (std::same_as<T, DateTime>) {
    std::string text;
    in.Text(text);
    const std::optional<DateTime> time = DateTime::Parse(text);
    if (!time) in.Fail("not a date and time");
    value = *time;
  } else if constexpr (std::same_as<T, bool>) {
    value = in.Bool();
  } else if constexpr (std::same_as<T, float>) {
    value = in.Float();
  } else {
    static_assert(std::integral<T>);
    value = static_cast<T>(in.Integer(std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
  }
}

}  // namespace veloria::models
