#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace veloria {

// Writes what the player owns and did into the preferences, and mirrors every value as text into one record, the
// preference "savedata", which the profile upload sends to the server. Restoring that record moves a player to a new
// device. Credentials never pass through here.
class PlayerData {
 public:
  static void Save(std::string_view key, std::string_view value);
  static void Save(std::string_view key, const char* value) { Save(key, std::string_view(value)); }
  static void Save(std::string_view key, int value);
  static void Save(std::string_view key, float value);
  static void Save(std::string_view key, double value) { Save(key, static_cast<float>(value)); }
  static void Save(std::string_view key, bool value);

  // Puts every member of such a record back. Texts stay as they are, so that a player called "007" keeps the name;
  // reads of the preferences make numbers of them where numbers are wanted.
  static void InitialPrefsFromJson(std::string_view json, const std::vector<std::string>& excludedKeys = {});

  // Forgets a key in the preferences and in the record.
  static void Remove(std::string_view key);
};

}  // namespace veloria
