#include "server/configuration/Records.h"

#include <fstream>
#include <iterator>
#include <set>

#include "server/configuration/Expected.h"

namespace veloria::configuration {

namespace {

// All values travel as text; a switch is "1" or "0".
std::string ValueText(const Json& value) {
  if (value.IsBool()) return value.As<bool>() ? "1" : "0";
  return value.IsText() || value.IsNumber() ? value.As<std::string>() : value.Write();
}

Json Items(const Json* values) {
  Json items = Json::List();
  if (!values) return items;
  for (const auto& [item, value] : values->Members()) {
    items.Add(Json::Record{{"item", item}, {"item_count", ValueText(value)}});
  }
  return items;
}

Json Step(const Json& source) {
  Json step;
  for (const char* key : {"description", "name", "price"}) {
    const Json* value = source.Find(key);
    step.Set(key, value ? ValueText(*value) : "");
  }
  step.Set("rewards", Items(source.Find("rewards")));
  step.Set("win_conditions", Items(source.Find("win_conditions")));
  return step;
}

// A file's content with the shared conditions in every step, where the step doesn't say otherwise.
Json Spread(Json source) {
  const Json* shared = source.Find("shared");
  if (!shared) return source;
  Json steps = Json::List();
  for (Json step : source["steps"].Entries()) {
    // Behind the step's own: the first condition of a challenge's step is its goal.
    Json& conditions = step.At("win_conditions");
    for (const auto& [item, value] : shared->Members()) {
      if (!conditions.Has(item)) conditions.Set(item, value);
    }
    steps.Add(std::move(step));
  }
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

Json ReadRecord(const std::filesystem::path& entry, const RecordCheck& check) {
  const bool isFolder = std::filesystem::is_directory(entry);
  const std::set files = isFolder ? Sorted(entry) : std::set{entry};
  std::set<std::string> names;
  Json record;
  for (const std::filesystem::path& file : files) {
    Json part = ReadAs(file, [&](const Json& source) {
      const Json whole = Spread(source);
      check(entry.stem(), whole);
      // Games from elsewhere are called after their category, which may have several.
      if (entry.stem() != "categories_intent") {
        for (const Json& step : whole["steps"].Entries()) ExpectNew(step, "name", names);
      }
      return Record(whole, entry.stem());
    });
    if (record.IsNull()) {
      record = std::move(part);
    } else {
      for (const Json& step : part["steps"].Entries()) record.At("steps").Add(step);
    }
  }
  return record;
}

}  // namespace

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
    Json shop = ReadAs(file, [&](const Json& source) {
      CheckShop(source, ids);
      const std::string name = source.Get("name", file.stem().string());
      if (name == "main" || name == "newbie_packages") CheckIds(source);
      if (name == "newbie_packages") CheckWelcomeOffer(source);
      return source;
    });
    if (!shop.Has("name")) shop.Set("name", file.stem().string());
    Json steps = Json::List();
    for (const Json& source : shop["steps"].Entries()) {
      Json step;
      for (const auto& [key, value] : source.Members()) {
        if (key != "rewards") step.Set(key, ValueText(value));
      }
      step.Set("rewards", Items(source.Find("rewards")));
      steps.Add(std::move(step));
    }
    shop.Set("steps", std::move(steps));
    shops.Add(std::move(shop));
  }
  return shops;
}

}  // namespace veloria::configuration
