#pragma once

#include <map>
#include <string>

#include "base/Json.h"

namespace veloria::voice {

inline constexpr const char* permissionKey = "hasPermission";

// Whether somebody may speak, by his own entry in a channel's properties. Nobody is silenced until a leader says so.
inline bool HasPermission(const std::map<std::string, std::string>& properties, const std::string& player) {
  const auto told = properties.find(player);
  if (told == properties.end()) return true;
  try {
    return Json::Parse(told->second).GetChecked(permissionKey, true);
  } catch (const Error&) {
    return true;  // somebody else's property
  }
}

}  // namespace veloria::voice
