/*
 * Checks the settings of a town's residents and of the cities they own, and throws Error at the
 * first mistake; it changes and returns nothing. Clans, chat lines, comments and cities point to
 * residents by their place in "people", so CheckResidents checks that list first and uses its size
 * as the bound for the others. CheckCities gets the same bound from its caller. ExpectEach wraps
 * the checks of single entries, so that a message says which entry is wrong. Sets that outlive a
 * single entry find residents and cells that are used twice.
 */
#include <algorithm>
#include <set>

#include "server/configuration/Checks.h"
#include "server/configuration/Expected.h"
#include "server/configuration/ShownName.h"

namespace veloria::configuration {

namespace {

// Runs a check for each entry of a list in a configuration file. If the check fails, the error names the entry.
void ExpectEach(const Json& file, const char* list, const char* name, const std::function<void(const Json&)>& check) {
  for (const Json& entry : file[list].Entries()) {
    try {
      check(entry);
    } catch (const Error& error) {
      // `Write` serves texts and numbers alike, which matters since "news" is named by its integer
      // "item". An error in a clan then reads like "clans", "Wolves": "level" must be at least 1.
      throw Error("\"" + std::string(list) + "\", " + entry[name].Write() + ": " + error.what());
    }
  }
}

// The caller gives the limit, since people and cities each have their own.
void ExpectShownName(const Json& record, std::size_t longest) {
  if (IsShownName(record["name"].As<std::string>(), longest)) return;
  throw Error("\"name\" must be English letters, digits, \"_\" and \"-\", " + std::to_string(longest) + " at most");
}

// Throws Error unless the member names a resident, by their position in the list of all of them, counted from 0.
void ExpectPerson(const Json& record, const char* key, std::size_t people) {
  Expect(record, {key, Kind::Integer});
  const auto place = record[key].As<std::int64_t>();
  // With 3 people, the places 0, 1 and 2 pass, while 3 fails and the message names 2 as the last.
  // The message subtracts 1 from an unsigned size, so `people` must be at least 1.
  if (place >= 0 && place < static_cast<std::int64_t>(people)) return;
  throw Error("\"" + std::string(key) + "\" " + std::to_string(place) + " is nobody: the last of the \"people\" is " +
              std::to_string(people - 1));
}

// Checks the messages that residents write in the chat, in the order in which they write them. A message may answer an
// earlier one, which it names by its number, counted from 1.
void ExpectTalk(const Json& record, const char* list, std::size_t people) {
  ExpectList(record, list, {{"text", Kind::Text}});
  // Counts the lines above the current one, which is also the highest number that this line may
  // answer.
  std::int64_t written = 0;
  for (const Json& line : record[list].Entries()) {
    // Files that somebody has edited long ago may have no translations.
    if (line.Has("text_en")) Expect(line, {"text_en", Kind::Text});
    ExpectPerson(line, "by", people);
    // A missing "answers" counts as 0, which passes on every line and means that the line answers
    // nothing.
    const auto answered = line.GetChecked("answers", std::int64_t{0});
    // The comparison uses the count before it grows, so a line can't answer itself. In the first
    // line only 0 passes, since 1 > 0 fails; the second line may answer 1, the third 1 or 2.
    if (answered < 0 || answered > written++) {
      throw Error("\"" + line["text"].As<std::string>() + "\" answers a line that isn't above it");
    }
  }
}

// Checks the chat lines of residents, each of which must be written in Persian and English.
void ExpectLines(const Json& record) { ExpectList(record, "chat", {{"fa", Kind::Text}, {"en", Kind::Text}}); }

void ExpectTexts(const Json& list, const std::string& name) {
  const auto isText = [](const Json& text) { return text.IsText() && text != Json(""); };
  // An empty list needs its own test, since `all_of` is true for a list without entries.
  if (!list.IsList() || list.Size() == 0 || !std::ranges::all_of(list.Entries(), isText)) {
    throw Error("\"" + name + "\" must be texts");
  }
}

// Checks the topics that residents understand in a chat, and their answers to them.
void CheckTopics(const Json& town) {
  Expect(town, {"forms", Kind::List});
  // Each entry of "forms" is itself a list, which needs at least one text and no empty ones.
  for (const Json& forms : town["forms"].Entries()) ExpectTexts(forms, "forms");
  ExpectList(town, "topics", {{"about", Kind::Text}, {"fa", Kind::Record}, {"en", Kind::Record}});
  // Every topic needs four filled lists: its words and its answers, both in Persian and in
  // English. The error names the topic by its "about".
  ExpectEach(town, "topics", "about", [](const Json& topic) {
    for (const char* language : {"fa", "en"}) {
      for (const char* list : {"words", "answers"}) {
        Expect(topic[language], {list, Kind::List});
        ExpectTexts(topic[language][list], list);
      }
    }
  });
}

// Must run before the other checks of a town, which take the size of "people" as their bound and
// rely on it being above 0.
void CheckPeople(const Json& town) {
  ExpectList(town, "people",
             {{"name", Kind::Text},
              {"level", Kind::Integer},
              {"avatar", Kind::Integer},
              {"bio", Kind::Text},
              {"bio_en", Kind::Text},
              {"border", Kind::Integer},
              {"vip", Kind::Integer},
              {"tickets", Kind::Integer},
              {"verification", Kind::Integer},
              {"achievements", Kind::List},
              {"cups", Kind::List},
              {"scores", Kind::Record},
              {"wins", Kind::Record}});
  ExpectEach(town, "people", "name", [](const Json& person) {
    ExpectShownName(person, server::limits::name);
    for (const char* counters : {"scores", "wins"}) {
      // The names of the counters are free, but each count must pass ExpectAmount. A counter
      // called like a kind of item, such as "dice", would also have its count looked up among the
      // ids of that kind.
      for (const auto& [name, count] : person[counters].Members()) ExpectAmount(name, count);
    }
  });
  const std::size_t people = town["people"].Size();
  if (people == 0) throw Error("\"people\" is empty");
  for (const char* key : {"friends", "requests"}) ExpectNumber(town, key);
  // Friends and requests together can't outnumber the residents: with 10 people, 6 and 4 pass, but
  // 6 and 5 don't.
  if (town["friends"].As<std::size_t>() + town["requests"].As<std::size_t>() > people) {
    throw Error("\"friends\" and \"requests\" are more than all \"people\"");
  }
}

void CheckTownsClans(const Json& town) {
  ExpectList(town, "clans",
             {{"name", Kind::Text},
              {"flag", Kind::Integer},
              {"level", Kind::Integer},
              {"score", Kind::Integer},
              {"min_level", Kind::Integer},
              {"admins", Kind::Integer},
              {"members", Kind::List},
              {"cups", Kind::List},
              {"name_en", Kind::Text},
              {"bio", Kind::Text},
              {"bio_en", Kind::Text},
              {"rules", Kind::Text},
              {"rules_en", Kind::Text},
              {"chat", Kind::List}});
  // Stands outside the check of a single clan, so that it collects the members of all clans: a
  // resident may belong to one clan at most, and only once.
  std::set<std::string> clansmen;
  ExpectEach(town, "clans", "name", [&](const Json& clan) {
    if (clan["level"].As<int>() < 1) throw Error("\"level\" must be at least 1");
    ExpectLines(clan);
    if (clan["members"].Size() == 0) throw Error("\"members\" is empty");
    for (const Json& place : clan["members"].Entries()) {
      // Members are bare numbers, but ExpectPerson and ExpectNew read a value by its key, so each
      // number is put into a small record first.
      const Json member = Json::Record{{"members", place}};
      ExpectPerson(member, "members", town["people"].Size());
      ExpectNew(member, "members", clansmen);
    }
  });
}

// Checks what newcomers get from the residents: greetings, answers, souvenirs and letters.
void CheckWelcome(const Json& town) {
  for (const char* words : {"greetings", "answers"}) ExpectList(town, words, {{"fa", Kind::Text}, {"en", Kind::Text}});
  if (town["answers"].Size() == 0) throw Error("\"answers\" is empty");
  Expect(town, {"souvenirs", Kind::List});
  for (const Json& souvenir : town["souvenirs"].Entries()) ExpectAmount("souvenir", souvenir);
  for (const char* letters : {"letters", "later_letters"}) {
    ExpectList(town, letters, {{"type", Kind::Text}, {"title", Kind::Record}, {"text", Kind::Record}});
    ExpectEach(town, letters, "type", [](const Json& letter) {
      for (const char* words : {"title", "text"}) ExpectAll(letter[words], {{"fa", Kind::Text}, {"en", Kind::Text}});
      // A letter may come without a reward; if it has one, it must be a proper gift. In "codes"
      // below, the reward is required, while "uses" and "expires" may be left out.
      if (letter.Has("reward")) Expect(letter, {"reward", Kind::Gift});
    });
  }
  ExpectList(town, "codes", {{"code", Kind::Text}, {"reward", Kind::Gift}});
  ExpectEach(town, "codes", "code", [](const Json& code) {
    for (const char* number : {"uses", "expires"}) {
      if (code.Has(number)) Expect(code, {number, Kind::Integer});
    }
  });
}

// Checks the souvenirs of a city, which are written as their number, x, y and size: none may reach beyond the lawn's
// ten by ten cells or stand on another one. The game would show nothing of such a city.
void ExpectRoom(const Json& city) {
  // Cells run from -5 to 4 in both directions, which makes the ten by ten cells of the lawn.
  constexpr int half = 5;
  std::set<std::pair<int, int>> taken;
  for (const Json& souvenir : city["souvenirs"].Entries()) {
    // The number of values and their kinds must be known before they are read by position below.
    const bool isWhole = souvenir.Size() == 4 && std::ranges::all_of(souvenir.Entries(), &Json::IsInteger);
    if (!isWhole) throw Error("\"souvenirs\" has " + souvenir.Write() + ", which isn't a number, x, y and a size");
    ExpectAmount("souvenir", souvenir[0]);
    const int x = souvenir[1].As<int>(), y = souvenir[2].As<int>(), size = souvenir[3].As<int>();
    // The order of these conditions matters: once x and y are at least -5, the last one limits the
    // size to 10, so `size * size` stays small. At x = 3 and y = -5, size 2 fits, since 5 - 3 = 2,
    // while size 3 would reach beyond the edge.
    bool hasRoom = std::min(x, y) >= -half && size > 0 && size <= half - std::max(x, y);
    // Walks through the square cell by cell and stops at the first one that is already taken, for
    // which `emplace` gives false. Size 2 at (3, -5) takes (3, -5), (3, -4), (4, -5) and (4, -4).
    // A size of 0 never gets to the division, since `hasRoom` is false by then.
    for (int i = 0; hasRoom && i < size * size; ++i) hasRoom = taken.emplace(x + i / size, y + i % size).second;
    if (!hasRoom) throw Error("there is no room for the souvenir " + souvenir.Write());
  }
}

}  // namespace

void CheckResidents(const Json& town) {
  CheckPeople(town);
  CheckTownsClans(town);
  CheckWelcome(town);
  const std::size_t people = town["people"].Size();
  ExpectLines(town);
  // ExpectLines demands only the two languages, as the chats of clans and of "talk" need no more;
  // lines of the town's own chat must also name their writer.
  for (const Json& line : town["chat"].Entries()) ExpectPerson(line, "by", people);
  CheckTopics(town);
  ExpectList(town, "news", {{"item", Kind::Integer}, {"comments", Kind::List}});
  ExpectEach(town, "news", "item", [&](const Json& news) { ExpectTalk(news, "comments", people); });
  ExpectList(town, "tables",
             {{"class", Kind::Text}, {"map", Kind::Text}, {"rounds", Kind::Integer}, {"fee", Kind::Integer}});
  Expect(town, {"talk", Kind::Record});
  ExpectAll(town["talk"], {{"name", Kind::Text},
                           {"map", Kind::Text},
                           {"people", Kind::Integer},
                           {"bio", Kind::Text},
                           {"name_en", Kind::Text},
                           {"bio_en", Kind::Text},
                           {"refusal", Kind::Record},
                           {"chat", Kind::List}});
  ExpectAll(town["talk"]["refusal"], {{"fa", Kind::Text}, {"en", Kind::Text}});
  ExpectLines(town["talk"]);
  // "people" is a mere count here, not a list of places as in the clans.
  if (town["talk"]["people"].As<int>() < 1) throw Error("\"talk\": \"people\" must be at least 1");
}

// `people` must be the number of residents to whom the cities belong, since "owner" and the
// writers of comments are places in that list. `owners` spans all cities, so a resident can own
// only one.
void CheckCities(const Json& file, std::size_t people) {
  ExpectList(file, "cities", {{"name", Kind::Text}, {"souvenirs", Kind::List}});
  std::set<std::string> owners;
  ExpectEach(file, "cities", "name", [&](const Json& city) {
    ExpectShownName(city, server::limits::cityName);
    ExpectPerson(city, "owner", people);
    ExpectNew(city, "owner", owners);
    ExpectNumber(city, "song");
    ExpectRoom(city);
    ExpectTalk(city, "comments", people);
  });
}

}  // namespace veloria::configuration
