#include "server/residents/Translation.h"

#include <map>

#include "server/players/Players.h"

namespace veloria::server::residents {

namespace {

// English texts, each found by the Persian text that it translates.
using Dictionary = std::map<std::string, std::string, std::less<>>;

Dictionary TextsOf(const Json& town) {
  Dictionary texts;
  for (const char* group : {"people", "clans"}) {
    for (const Json& entry : town[group].Entries()) {
      for (const std::string key : {"bio", "rules"}) {
        if (entry.Has(key)) texts.emplace(entry[key].As<std::string>(), entry[key + "_en"].As<std::string>());
      }
    }
  }
  return texts;
}

Json Translated(const Dictionary& texts, const Json& value) {
  if (value.IsText()) {
    const auto found = texts.find(value.As<std::string>());
    return found == texts.end() ? value : Json(found->second);
  }
  if (value.IsList()) {
    Json list = Json::List();
    for (const Json& entry : value.Entries()) list.Add(Translated(texts, entry));
    return list;
  }
  if (!value.IsRecord()) return value;
  Json record = Json::Record();
  for (const auto& [key, member] : value.Members()) record.Set(key, Translated(texts, member));
  return record;
}

}  // namespace

Json Translate(Core& core, const std::string& reader, Json answer) {
  if (!players::ReadsEnglish(core, reader)) return answer;
  return Translated(TextsOf(core.configuration.File("residents.json")), answer);
}

}  // namespace veloria::server::residents
