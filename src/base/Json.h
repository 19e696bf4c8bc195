#pragma once

#include <algorithm>
#include <cstdint>
#include <exception>
#include <limits>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "base/Error.h"

namespace veloria {

// Limits for a JSON text that comes from outside.
struct JsonLimits {
  std::size_t depth = 512;
  std::size_t values = std::numeric_limits<std::size_t>::max();
};

// Thrown when a JSON text holds more than the limits allow.
class JsonTooLarge : public Error {
 public:
  using Error::Error;
};

// Any JSON value, for data whose structure isn't known beforehand. Conversions are lenient: the text "1" can be read as
// the number 1, and the other way round. Missing or unreadable values throw Error. For data with a known structure
// models/json/Reader.h is stricter and faster.
class Json {
 public:
  using List = std::vector<Json>;
  using Record = std::vector<std::pair<std::string, Json>>;

  Json() = default;
  Json(std::nullptr_t) {}
  Json(bool value) : value_(value) {}
  Json(std::string value) : value_(std::move(value)) {}
  Json(std::string_view value) : value_(std::string(value)) {}
  Json(const char* value) : value_(std::string(value)) {}
  Json(List value) : value_(std::move(value)) {}
  Json(Record value) : value_(std::move(value)) {}
  template <typename Number>
    requires std::is_arithmetic_v<Number>
  Json(Number value) {
    if constexpr (std::is_integral_v<Number>) {
      value_ = static_cast<std::int64_t>(value);
    } else {
      value_ = static_cast<double>(value);
    }
  }

  // Reads one JSON text. Throws Error with line and column if it is damaged, and JsonTooLarge if it exceeds the limits.
  static Json Parse(std::string_view text, JsonLimits limits = {});

  // `Write` returns compact JSON text. `WriteIndented` puts each member on its own line, indented by two spaces for
  // each level.
  std::string Write() const;
  std::string WriteIndented() const;

  bool IsNull() const { return std::holds_alternative<std::monostate>(value_); }
  bool IsBool() const { return std::holds_alternative<bool>(value_); }
  bool IsInteger() const { return std::holds_alternative<std::int64_t>(value_); }
  bool IsNumber() const { return IsInteger() || std::holds_alternative<double>(value_); }
  bool IsText() const { return std::holds_alternative<std::string>(value_); }
  bool IsList() const { return std::holds_alternative<List>(value_); }
  bool IsRecord() const { return std::holds_alternative<Record>(value_); }

  // The number of entries in a list or of members in a record; 0 for every other value.
  std::size_t Size() const;

  // These functions find a member of a JSON record by its key, or an entry of a JSON list by its index.
  const Json* Find(std::string_view key) const;
  bool Has(std::string_view key) const { return Find(key) != nullptr; }
  const Json& operator[](std::string_view key) const;
  const Json& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
  const Json& operator[](std::size_t index) const;
  const Json& operator[](int index) const { return (*this)[static_cast<std::size_t>(index)]; }

  // Sets a member of this JSON record, or adds it at the end. If this value is null, it becomes a record first.
  Json& Set(std::string_view key, Json value);
  // Gives a member of this record, which can be changed in place. A missing member is added as null.
  Json& FindOrAdd(std::string_view key);
  bool Remove(std::string_view key);
  // Adds an entry at the end of this list. A null value becomes a list first.
  Json& Add(Json value);

  // These functions give a list's entries and a record's members. They throw Error if the value is of another kind.
  const List& Entries() const&;
  const Record& Members() const&;
  // When called on a temporary JSON value, `Entries` and `Members` return copies, so that a loop over them stays valid
  // after the value is gone.
  List Entries() && { return std::as_const(*this).Entries(); }
  Record Members() && { return std::as_const(*this).Members(); }

  // The value as a bool, an integer, a float, a double or a std::string. Values of another kind are converted if
  // possible.
  template <typename T>
  T As() const {
    if constexpr (std::is_same_v<T, bool>) {
      return AsBool();
    } else if constexpr (std::is_same_v<T, std::string>) {
      return AsText();
    } else if constexpr (std::is_integral_v<T>) {
      return static_cast<T>(
          AsInteger(static_cast<std::int64_t>(std::numeric_limits<T>::min()),
                    static_cast<std::int64_t>(std::min<std::uint64_t>(std::numeric_limits<T>::max(), INT64_MAX))));
    } else {
      return static_cast<T>(AsNumber());
    }
  }
  // Reads the member `key` as a value of the same type as `fallback`, which stands in for a missing member or null.
  // Throws Error if the member can't be read as this type, so that mistakes in the game's own files are noticed.
  template <typename T>
  T GetChecked(std::string_view key, T fallback) const {
    const Json* member = Find(key);
    return member && !member->IsNull() ? member->As<T>() : fallback;
  }
  std::string GetChecked(std::string_view key, const char* fallback) const {
    return GetChecked(key, std::string(fallback));
  }
  // Reads a member as `GetChecked` does, but never throws: `fallback` also stands in for a member that can't be read.
  // For data that come from outside.
  template <typename T>
  T GetOr(std::string_view key, T fallback) const {
    try {
      return GetChecked(key, fallback);
    } catch (const std::exception&) {
      return fallback;
    }
  }

  bool operator==(const Json&) const = default;

 private:
  bool AsBool() const;
  std::int64_t AsInteger(std::int64_t lowest, std::int64_t highest) const;
  double AsNumber() const;
  std::string AsText() const;

  std::variant<std::monostate, bool, std::int64_t, double, std::string, List, Record> value_;
};

}  // namespace veloria
