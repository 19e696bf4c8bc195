#pragma once

#include <map>
#include <string>

#include "base/Json.h"

namespace veloria::voice {

inline constexpr const char* permissionKey = "hasPermission";

// Whether a player may speak in a voice channel. The channel's properties have an entry for each player whom a leader
// has silenced; everybody else may speak.
inline bool HasPermission(const std::map<std::string, std::string>& properties, const std::string& player) {
  const auto told = properties.find(player);
  if (told == properties.end()) return true;
  try {
    return Json::Parse(told->second).GetChecked(permissionKey, true);
  } catch (const Error&) {
    return true;  // a player may speak in the voice channel if the entry about their permission can't be read
  }
}

}  // namespace veloria::voice
