#pragma once

#include <cstdint>

#include "models/json/Nullable.h"

namespace veloria::models {

inline std::int32_t HashPart(std::int32_t value) { return value; }
inline std::int32_t HashPart(const Text& value) {
  return value.IsNull() ? 0 : static_cast<std::int32_t>(std::hash<std::string_view>()(value));
}

// Combines the hashes of several values into one, for records whose equality depends on several members.
template <typename... Values>
std::int32_t HashOf(const Values&... values) {
  std::uint32_t hash = 17;
  ((hash = hash * 31 + static_cast<std::uint32_t>(HashPart(values))), ...);
  return static_cast<std::int32_t>(hash);
}

}  // namespace veloria::models
