#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace veloria {

// The names of an enumeration's members, taken from the text of its declaration.
class MemberNames {
 public:
  explicit MemberNames(std::string_view declaration);

  // The name of the enumeration's member with this number; empty if there is none.
  std::string_view NameOf(std::int64_t value) const;
  // The number of the enumeration's member with this name, in its exact letter case. A number written as a text is
  // accepted, too.
  std::optional<std::int64_t> NumberOf(std::string_view name) const;

 private:
  struct Member {
    std::string_view name;
    std::int64_t number;
  };
  std::vector<Member> members_;
};

// Declares an enumeration whose members are sent and stored by name: VELORIA_ENUM(TeamType, std::uint8_t, None,
// NoWinner, TeamA).
#define VELORIA_ENUM(Name, Number, ...)                      \
  enum class Name : Number { __VA_ARGS__ };                  \
  inline const ::veloria::MemberNames& NamesOf(Name) {       \
    static const ::veloria::MemberNames names(#__VA_ARGS__); \
    return names;                                            \
  }

template <typename T>
concept NamedEnum = requires(T value) {
  { NamesOf(value) } -> std::same_as<const MemberNames&>;
};

// The name of an enumeration's member. For an unknown number, gives the number itself.
template <NamedEnum T>
std::string NameOf(T value) {
  const std::string_view name = NamesOf(value).NameOf(static_cast<std::int64_t>(value));
  return name.empty() ? std::to_string(static_cast<std::int64_t>(value)) : std::string(name);
}

[[noreturn]] void FailOnName(std::string_view name);

// Finds an enumeration's member by its name or decimal number. Throws Error if there is none.
template <NamedEnum T>
T FromName(std::string_view name) {
  const std::optional<std::int64_t> number = NamesOf(T()).NumberOf(name);
  if (!number || static_cast<std::int64_t>(static_cast<T>(*number)) != *number) FailOnName(name);
  return static_cast<T>(*number);
}

}  // namespace veloria
