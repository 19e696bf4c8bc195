#include <set>

#include "server/configuration/Checks.h"
#include "server/configuration/Expected.h"

namespace veloria::configuration {

namespace {

// Those who live here are known by their places in the list, from 0.
void ExpectPerson(const Json& record, const char* key, std::size_t people) {
  Expect(record, {key, Kind::Integer});
  const auto place = record[key].As<std::int64_t>();
  if (place >= 0 && place < static_cast<std::int64_t>(people)) return;
  throw Error("\"" + std::string(key) + "\" " + std::to_string(place) + " is nobody: the last of the \"people\" is " +
              std::to_string(people - 1));
}

// What they say, one after the other; an answer names an earlier line by its place, from 1.
void ExpectTalk(const Json& record, const char* list, std::size_t people) {
  ExpectList(record, list, {{"text", Kind::Text}});
  std::int64_t written = 0;
  for (const Json& line : record[list].Entries()) {
    ExpectPerson(line, "by", people);
    const auto answered = line.Get("answers", std::int64_t{0});
    if (answered < 0 || answered > written++) {
      throw Error("\"" + line["text"].As<std::string>() + "\" answers a line that isn't above it");
    }
  }
}

// No souvenir, written as its number, x, y and size, may reach beyond the lawn's ten by ten cells or stand on another.
// The game would show nothing of such a city.
void ExpectRoom(const Json& city) {
  constexpr int half = 5;
  std::set<std::pair<int, int>> taken;
  for (const Json& souvenir : city["souvenirs"].Entries()) {
    const int x = souvenir[1].As<int>(), y = souvenir[2].As<int>(), size = souvenir[3].As<int>();
    bool hasRoom = std::min(x, y) >= -half && size > 0 && size <= half - std::max(x, y);
    for (int i = 0; hasRoom && i < size * size; ++i) hasRoom = taken.emplace(x + i / size, y + i % size).second;
    if (!hasRoom) throw Error(city["name"].Write() + " has no room for the souvenir " + souvenir.Write());
  }
}

}  // namespace

void CheckCities(const Json& file, std::size_t people) {
  ExpectList(file, "cities", {{"name", Kind::Text}, {"song", Kind::Integer}, {"souvenirs", Kind::List}});
  std::set<std::string> owners;
  for (const Json& city : file["cities"].Entries()) {
    ExpectPerson(city, "owner", people);
    ExpectNew(city, "owner", owners);
    ExpectRoom(city);
    ExpectTalk(city, "comments", people);
  }
}

void CheckResidents(const Json& town) {
  ExpectAll(town, {{"souvenirs", Kind::List}, {"talk", Kind::Record}});
  for (const char* key : {"friends", "requests"}) ExpectNumber(town, key);
  ExpectList(town, "people",
             {{"name", Kind::Text},
              {"level", Kind::Integer},
              {"avatar", Kind::Integer},
              {"bio", Kind::PerhapsEmptyText},
              {"border", Kind::Integer},
              {"vip", Kind::Integer},
              {"tickets", Kind::Integer},
              {"verification", Kind::Integer},
              {"achievements", Kind::List},
              {"cups", Kind::List},
              {"scores", Kind::Record},
              {"wins", Kind::Record}});
  const std::size_t people = town["people"].Size();
  if (people == 0) throw Error("\"people\" is empty");
  if (town["friends"].As<std::int64_t>() + town["requests"].As<std::int64_t>() > static_cast<std::int64_t>(people)) {
    throw Error("\"friends\" and \"requests\" are more than all \"people\"");
  }
  ExpectList(town, "clans",
             {{"name", Kind::Text},
              {"flag", Kind::Integer},
              {"level", Kind::Integer},
              {"score", Kind::Integer},
              {"min_level", Kind::Integer},
              {"admins", Kind::Integer},
              {"members", Kind::List},
              {"cups", Kind::List},
              {"bio", Kind::Text},
              {"rules", Kind::Text},
              {"chat", Kind::List}});
  std::set<std::string> clansmen;
  for (const Json& clan : town["clans"].Entries()) {
    const std::string name = "the clan " + clan["name"].Write();
    if (clan["members"].Size() == 0) throw Error(name + " has no \"members\"");
    for (const Json& place : clan["members"].Entries()) {
      const Json member = Json::Record{{"members", place}};
      ExpectPerson(member, "members", people);
      ExpectNew(member, "members", clansmen);
    }
  }
  ExpectList(town, "tables",
             {{"class", Kind::Text}, {"map", Kind::Text}, {"rounds", Kind::Integer}, {"fee", Kind::Integer}});
  ExpectAll(town["talk"], {{"name", Kind::Text},
                           {"map", Kind::Text},
                           {"people", Kind::Integer},
                           {"bio", Kind::Text},
                           {"chat", Kind::List}});
  if (town["talk"]["people"].As<int>() < 1) throw Error("\"talk\": \"people\" must be at least 1");
  ExpectList(town, "news", {{"item", Kind::Integer}, {"comments", Kind::List}});
  for (const Json& news : town["news"].Entries()) ExpectTalk(news, "comments", people);
  ExpectTalk(town, "chat", people);
  for (const char* words : {"greetings", "answers"}) ExpectList(town, words, {{"fa", Kind::Text}, {"en", Kind::Text}});
  if (town["answers"].Size() == 0) throw Error("\"answers\" is empty");
  ExpectList(town, "letters", {{"type", Kind::Text}, {"title", Kind::Record}, {"text", Kind::Record}});
  ExpectList(town, "codes", {{"code", Kind::Text}, {"reward", Kind::Gift}});
  for (const Json& letter : town["letters"].Entries()) {
    if (letter.Has("reward")) Expect(letter, {"reward", Kind::Gift});
  }
}

}  // namespace veloria::configuration
