#include "player/PlayerData.h"

#include "base/Json.h"
#include "engine/platform/Preferences.h"

namespace veloria {

namespace {

constexpr const char* recordKey = "savedata";

Json ReadRecord() { return Json::Parse(Preferences::GetString(recordKey, "{}")); }

// The record's readers want these line ends escaped.
void WriteRecord(const Json& record) {
  std::string text = record.WriteIndented();
  for (const auto& [raw, escaped] :
       {std::pair{"\xC2\x85", "\\u0085"}, {"\xE2\x80\xA8", "\\u2028"}, {"\xE2\x80\xA9", "\\u2029"}}) {
    for (std::size_t at = text.find(raw); at != std::string::npos; at = text.find(raw, at)) {
      text.replace(at, std::char_traits<char>::length(raw), escaped);
    }
  }
  Preferences::SetString(recordKey, text);
}

void Mirror(std::string_view key, std::string text) {
  Json record = ReadRecord();
  record.Set(key, std::move(text));
  WriteRecord(record);
}

}  // namespace

void PlayerData::Save(std::string_view key, std::string_view value) {
  Preferences::SetString(key, value);
  Mirror(key, std::string(value));
}

void PlayerData::Save(std::string_view key, int value) {
  Preferences::SetInt(key, value);
  Mirror(key, std::to_string(value));
}

void PlayerData::Save(std::string_view key, float value) {
  Preferences::SetFloat(key, value);
  Mirror(key, Preferences::GetString(key));
}

void PlayerData::Save(std::string_view key, bool value) {
  Preferences::SetInt(key, value ? 1 : 0);
  Mirror(key, value ? "True" : "False");
}

void PlayerData::InitialPrefsFromJson(std::string_view json, const std::vector<std::string>& excludedKeys) {
  if (json.empty()) return;
  Json record = ReadRecord();
  for (const auto& [key, value] : Json::Parse(json).Members()) {
    if (value.IsNull() || std::find(excludedKeys.begin(), excludedKeys.end(), key) != excludedKeys.end()) continue;
    const std::string text = value.IsList() || value.IsRecord() ? "" : value.As<std::string>();
    Preferences::SetString(key, text);
    record.Set(key, text);
  }
  WriteRecord(record);
}

void PlayerData::Remove(std::string_view key) {
  Preferences::Delete(key);
  Json record = ReadRecord();
  if (record.Remove(key)) WriteRecord(record);
}

}  // namespace veloria
