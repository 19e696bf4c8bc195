#pragma once

#include <cstdint>
#include <string>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

namespace veloria::net {

using Bytes = std::vector<std::uint8_t>;

// A value of any MessagePack type, used for the arguments of remote calls. It remembers the exact type of a number, so
// that a value that is received and passed on keeps the same bytes.
struct Value {
  using List = std::vector<Value>;
  using Map = std::vector<std::pair<Value, Value>>;

  Value() = default;
  Value(bool value) : kind(value) {}
  Value(float value) : kind(value) {}
  Value(double value) : kind(value) {}
  Value(std::string value) : kind(std::move(value)) {}
  Value(const char* value) : kind(std::string(value)) {}
  Value(Bytes value) : kind(std::move(value)) {}
  Value(List value) : kind(std::move(value)) {}
  Value(Map value) : kind(std::move(value)) {}
  template <typename Integer>
    requires(std::is_integral_v<Integer> && !std::is_same_v<Integer, bool>)
  Value(Integer value) {
    if (value > 0 && static_cast<std::uint64_t>(value) > INT64_MAX) {
      kind = static_cast<std::uint64_t>(value);
    } else {
      kind = static_cast<std::int64_t>(value);
    }
  }

  bool operator==(const Value&) const = default;

  std::variant<std::monostate, bool, std::int64_t, std::uint64_t, float, double, std::string, Bytes, List, Map> kind;
};

}  // namespace veloria::net
