/*
 * Turns switches that are written in several ways into 1 or 0, and tells which keys and records
 * hold texts for players, in which a word such as "no" must stay.
 */
#include "server/configuration/Sent.h"

#include "base/SameText.h"

namespace veloria::configuration {

namespace {

// Under "enable", "yes" becomes 1, while under "name_en" it stays. Other texts, numbers, lists and
// records pass unchanged, without a look inside.
Json WithNumericSwitches(std::string_view key, const Json& value) {
  if (value.IsBool()) return value.As<int>();
  if (!value.IsText() || IsForReaders(key)) return value;
  const std::string text = value.As<std::string>();
  for (const auto& [on, off] : {std::pair("true", "false"), {"yes", "no"}, {"on", "off"}}) {
    if (IsSameText(text, on)) return 1;
    if (IsSameText(text, off)) return 0;
  }
  return value;
}

}  // namespace

bool IsForReaders(std::string_view key) {
  return key.ends_with("_en") || key.ends_with("_fa") || key.ends_with("_msg");
}

bool HoldsPhrases(std::string_view record) {
  return record == "chat_message_data" || record == "scheduled_notifications_messages";
}

Json WithNumericSwitches(const Json& settings) {
  Json changed = Json::Record();
  for (const auto& [key, value] : settings.Members()) changed.Set(key, WithNumericSwitches(key, value));
  return changed;
}

}  // namespace veloria::configuration
