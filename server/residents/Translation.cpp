/*
 * Replaces Persian texts in an answer by their English versions for readers of English. A
 * dictionary is gathered from the configuration files on each such call, and the answer is then
 * rebuilt recursively with it; other readers get their answer back unchanged.
 */
#include "server/residents/Translation.h"

#include <map>

#include "server/players/Players.h"

namespace veloria::server::residents {

namespace {

// English texts, each found by the Persian text that it translates.
using Dictionary = std::map<std::string, std::string, std::less<>>;

Dictionary TextsOf(const Core& core) {
  Dictionary texts;
  const auto add = [&](const Json& entries) {
    for (const Json& entry : entries.Entries()) {
      for (const std::string key : {"name", "bio", "rules", "text"}) {
        const Json* const english = entry.Find(key + "_en");
        // `emplace` keeps the first translation if the same Persian text occurs again, so people
        // take precedence over clans, and clans over comments.
        if (english) texts.emplace(entry[key].As<std::string>(), english->As<std::string>());
      }
    }
  };
  const Json& town = core.configuration.File("residents.json");
  // Without residents there is nothing to translate, and the cities aren't read.
  if (town["people"].Size() == 0) return texts;
  const Json& cities = core.configuration.File("cities.json");
  add(town["people"]);
  add(town["clans"]);
  for (const Json& news : town["news"].Entries()) add(news["comments"]);
  for (const Json& city : cities["cities"].Entries()) add(city["comments"]);
  return texts;
}

Json Translated(const Dictionary& texts, const Json& value) {
  if (value.IsText()) {
    // Only a string that equals a Persian text as a whole is replaced; a longer one that merely
    // contains it stays.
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
  // Keys stay as they are, so clients find the same fields in either language.
  for (const auto& [key, member] : value.Members()) record.Set(key, Translated(texts, member));
  return record;
}

}  // namespace

Json Translate(Core& core, const std::string& reader, Json answer) {
  if (!players::ReadsEnglish(core, reader)) return answer;
  return Translated(TextsOf(core), answer);
}

}  // namespace veloria::server::residents
