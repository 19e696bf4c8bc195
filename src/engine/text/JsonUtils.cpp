#include "engine/text/JsonUtils.h"

#include "base/Error.h"
#include "base/Json.h"

namespace veloria {

namespace {

// Reads a value as a JSON record or list if it is one. A text that only begins like JSON, such as "[hello", stays a
// plain text, so that it doesn't spoil the JSON around it.
Json ToValue(const std::string& text) {
  if (!text.starts_with('{') && !text.starts_with('[')) return text;
  try {
    return Json::Parse(text);
  } catch (const Error&) {
    return text;
  }
}

}  // namespace

std::string JsonUtils::ToJson(const Members& members) {
  Json json = Json::Record();
  for (const auto& [key, value] : members) json.Set(key, ToValue(value));
  return json.Write();
}

}  // namespace veloria
