/*
 * Reads the members of an enumeration from its declaration's text and numbers them as the compiler
 * does. Lookups go through the list in order, so if two members share a number, the first one
 * gives the name.
 */
#include "base/Enum.h"

#include <algorithm>
#include <charconv>

#include "base/Error.h"
#include "base/Trim.h"

namespace veloria {

namespace {

std::optional<std::int64_t> Decimal(std::string_view text) {
  std::int64_t number = 0;
  const char* end = text.data() + text.size();
  const auto [rest, error] = std::from_chars(text.data(), end, number);
  // The whole text must be a number: "12a" and an empty text give nothing.
  return error == std::errc() && rest == end ? std::optional(number) : std::nullopt;
}

}  // namespace

// The names are views into the declaration, so its text must outlive this object, as a string
// literal does.
MemberNames::MemberNames(std::string_view declaration) {
  std::int64_t number = 0;
  while (!declaration.empty()) {
    const std::size_t comma = std::min(declaration.find(','), declaration.size());
    const std::string_view member = declaration.substr(0, comma);
    const std::size_t equals = member.find('=');
    // "A, B = 5, C" gives 0, 5 and 6.
    if (equals != std::string_view::npos) number = Decimal(Trim(member.substr(equals + 1))).value();
    members_.push_back({Trim(member.substr(0, equals)), number++});
    declaration.remove_prefix(std::min(comma + 1, declaration.size()));
  }
}

std::string_view MemberNames::NameOf(std::int64_t value) const {
  for (const Member& member : members_) {
    if (member.number == value) return member.name;
  }
  return {};
}

std::optional<std::int64_t> MemberNames::NumberOf(std::string_view name) const {
  for (const Member& member : members_) {
    if (member.name == name) return member.number;
  }
  return Decimal(name);
}

void FailOnName(std::string_view name) {
  throw Error("no member has the name \"" + std::string(name.substr(0, 40)) + '"');
}

}  // namespace veloria
