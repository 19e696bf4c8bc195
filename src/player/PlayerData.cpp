#include "player/PlayerData.h"

#include "base/Json.h"
#include "base/Log.h"
#include "engine/platform/Preferences.h"

namespace veloria {

namespace {

constexpr const char* recordKey = "savedata";

// The player's record in memory, together with its text as it was last read or made.
struct Kept {
  Json record = Json::Record();
  std::string text = "{}";
};
Kept kept;

// Writes the player's record as text. Line ends are escaped, because the programs that read the record need that.
std::string MakeText() {
  std::string text = kept.record.WriteIndented();
  for (const auto& [raw, escaped] :
       {std::pair{"\xC2\x85", "\\u0085"}, {"\xE2\x80\xA8", "\\u2028"}, {"\xE2\x80\xA9", "\\u2029"}}) {
    for (std::size_t at = text.find(raw); at != std::string::npos; at = text.find(raw, at)) {
      text.replace(at, std::char_traits<char>::length(raw), escaped);
    }
  }
  return kept.text = text;
}

// Reads the player's record from its text. A damaged record counts as empty; everything in it is also stored in other
// preferences.
Json ReadRecord(const std::string& text) {
  Json record;
  log::Guard("The player's record", [&] { record = Json::Parse(text); });
  return record.IsRecord() ? record : Json(Json::Record());
}

// Changes the record. Its text is made only when it is needed, once for many changes.
void Change(const std::function<void(Json& record)>& change) {
  if (!Preferences::IsYetToBeMade(recordKey)) {
    // Reads the player's record from the preferences again, because other code may have changed it there.
    std::string text = Preferences::GetString(recordKey, "{}");
    if (text != kept.text) {
      kept.record = ReadRecord(text);
      kept.text = std::move(text);
    }
  }
  change(kept.record);
  Preferences::SetStringLater(recordKey, MakeText);
}

void Mirror(std::string_view key, std::string text) {
  Change([&](Json& record) { record.Set(key, std::move(text)); });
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
  const Json read = Json::Parse(json);
  for (const auto& [key, value] : read.Members()) {
    if (value.IsNull() || std::find(excludedKeys.begin(), excludedKeys.end(), key) != excludedKeys.end()) continue;
    const std::string text = value.IsList() || value.IsRecord() ? "" : value.As<std::string>();
    Preferences::SetString(key, text);
    Mirror(key, text);
  }
}

void PlayerData::Remove(std::string_view key) {
  Preferences::Delete(key);
  Change([&](Json& record) { record.Remove(key); });
}

}  // namespace veloria
