#include "text/JsonUtils.h"

#include "base/Error.h"
#include "base/Json.h"

namespace veloria {

namespace {

// A text that only looks like JSON stays a text, so that the whole record can always be read.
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
