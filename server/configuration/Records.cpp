#include "server/configuration/Records.h"

#include <fstream>
#include <iterator>
#include <set>

#include "server/configuration/Expected.h"
#include "server/configuration/Sent.h"
#include "server/configuration/Texts.h"

namespace veloria::configuration {

namespace {

// Turns a value into a text, since the game reads all settings as texts; in a record, each member becomes a text.
Json InTexts(const Json& value) {
  if (!value.IsRecord()) return value.IsText() || value.IsNumber() ? value.As<std::string>() : value.Write();
  Json texts = Json::Record();
  for (const auto& [key, member] : value.Members()) texts.Set(key, InTexts(member));
  return texts;
}

Json Items(const Json* values) {
  Json items = Json::List();
  if (!values) return items;
  for (const auto& [item, value] : values->Members()) items.Add(Json::Record{{"item", item}, {"item_count", value}});
  return items;
}

Json Step(const Json& source) {
  Json step;
  for (const char* key : {"description", "name", "price"}) step.Set(key, source.GetChecked(key, ""));
  for (const char* key : {"rewards", "win_conditions"}) step.Set(key, Items(source.Find(key)));
  return step;
}

// Prepares an entry ("step") of a configuration record for sending: adds the conditions that all entries of the file
// share, unless the entry has its own, and turns all values into texts.
Json AsSent(Json step, const Json& shared, bool arePhrases) {
  if (!step.IsRecord()) return step;
  Json& conditions = step.FindOrAdd("win_conditions");
  if (conditions.IsNull()) conditions = Json::Record();
  // Adds the settings that all steps of a file share behind the step's own ones, since the game takes the first setting
  // of a challenge's step as its goal.
  for (const auto& [item, value] : shared.Members()) {
    if (!conditions.Has(item)) conditions.Set(item, value);
  }
  if (conditions.IsRecord() && !arePhrases) conditions = WithNumericSwitches(conditions);
  return InTexts(step);
}

// Turns the entries ("steps") of a configuration file from the short form, in which they may be written, into the long
// form that the game reads.
Json Spread(Json source, const std::string& record) {
  const Json* const written = source.Find("steps");
  if (!written || !written->IsList()) return source;
  const Json shared = source.Has("shared") ? source["shared"] : Json::Record();
  Json steps = Json::List();
  for (const Json& step : written->Entries()) steps.Add(AsSent(step, shared, HoldsPhrases(record)));
  source.Set("steps", std::move(steps));
  source.Remove("shared");
  return source;
}

Json Record(const Json& source, const std::string& name) {
  Json record = source;
  if (!record.Has("name")) record.Set("name", name);
  Json steps = Json::List();
  for (const Json& step : source["steps"].Entries()) steps.Add(Step(step));
  record.Set("steps", std::move(steps));
  return record;
}

}  // namespace

namespace {

std::set<std::filesystem::path> Sorted(const std::filesystem::path& folder) {
  std::set<std::filesystem::path> entries;
  for (const auto& entry : std::filesystem::directory_iterator(folder)) {
    if (entry.is_directory() || entry.path().extension() == ".json") entries.insert(entry.path());
  }
  return entries;
}

}  // namespace

Json ReadRecord(const std::filesystem::path& entry, const RecordCheck& check) {
  const bool isFolder = std::filesystem::is_directory(entry);
  const std::set files = isFolder ? Sorted(entry) : std::set{entry};
  std::set<std::string> names;
  Json record;
  for (const std::filesystem::path& file : files) {
    Json part = ReadAs(file, [&](const Json& source) {
      const bool isAtHome = entry.stem() == "offline_maps_data";
      const Json whole = Spread(JoinTexts(isAtHome ? WithDescriptions(source) : source), entry.stem());
      check(entry.stem(), whole);
      // The steps of a record need different names. Only "categories_intent", which lists games from other apps, may
      // repeat them: there a step is named after its category, which may have several games.
      if (entry.stem() != "categories_intent") {
        for (const Json& step : whole["steps"].Entries()) ExpectNew(step, "name", names);
      }
      return Record(whole, entry.stem());
    });
    if (record.IsNull()) {
      record = std::move(part);
    } else {
      for (const Json& step : part["steps"].Entries()) record.FindOrAdd("steps").Add(step);
    }
  }
  return record;
}

std::string ReadText(const std::filesystem::path& file) {
  std::ifstream stream(file);
  if (!stream) throw Error("Cannot read " + file.string());
  return {std::istreambuf_iterator<char>(stream), {}};
}

Json ReadFile(const std::filesystem::path& file) {
  const std::string text = ReadText(file);
  try {
    return Json::Parse(text);
  } catch (const Error& error) {
    throw Error(file.string() + ": " + error.what());
  }
}

Json ReadChecked(const std::filesystem::path& file, void (*check)(const Json&)) {
  return ReadAs(file, [check](const Json& value) {
    check(value);
    return value;
  });
}

Json ReadRecords(const std::filesystem::path& folder, const RecordCheck& check) {
  Json records = Json::List();
  for (const std::filesystem::path& entry : Sorted(folder)) records.Add(ReadRecord(entry, check));
  return records;
}

Json ReadShops(const std::filesystem::path& folder) {
  Json shops = Json::List();
  const std::set files = Sorted(folder);
  std::vector<std::filesystem::path> order(files.begin(), files.end());
  std::ranges::stable_partition(order, [](const auto& file) { return file.stem() == "main"; });
  std::set<std::string> ids;
  for (const std::filesystem::path& file : order) {
    Json shop = ReadAs(file, [&](const Json& written) {
      const Json source = JoinTexts(written, file.stem() == "main" ? First::Persian : First::English);
      CheckShop(source, ids);
      const std::string name = source.GetChecked("name", file.stem().string());
      if (name == "main" || name == "newbie_packages") CheckIds(source);
      if (name == "newbie_packages") CheckWelcomeOffer(source);
      return source;
    });
    if (!shop.Has("name")) shop.Set("name", file.stem().string());
    Json steps = Json::List();
    for (const Json& source : shop["steps"].Entries()) {
      Json step = InTexts(source);
      step.Set("rewards", Items(step.Find("rewards")));
      steps.Add(std::move(step));
    }
    shop.Set("steps", std::move(steps));
    shops.Add(std::move(shop));
  }
  return shops;
}

}  // namespace veloria::configuration
