#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace veloria {

// Stores what the player owns and has done. Each value is written into the preferences, and also as a text into one
// record, the preference "savedata". That record is sent to the server with the profile. It can be restored on a new
// device. It never contains secrets.
class PlayerData {
 public:
  static void Save(std::string_view key, std::string_view value);
  static void Save(std::string_view key, const char* value) { Save(key, std::string_view(value)); }
  static void Save(std::string_view key, int value);
  static void Save(std::string_view key, float value);
  static void Save(std::string_view key, double value) { Save(key, static_cast<float>(value)); }
  static void Save(std::string_view key, bool value);

  // Restores all values of a player's record. They stay texts, so that a player who is called "007" keeps that name.
  // The preferences convert them where a number is needed.
  static void InitialPrefsFromJson(std::string_view json, const std::vector<std::string>& excludedKeys = {});

  // Removes a value from the preferences and from the record.
  static void Remove(std::string_view key);
};

}  // namespace veloria
