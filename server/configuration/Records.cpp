#include "server/configuration/Records.h"

#include <fstream>
#include <iterator>
#include <set>

#include "base/Error.h"
#include "server/configuration/Checks.h"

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

Json Record(const Json& source, const std::string& name) {
  Json record = source;
  if (!record.Has("name")) record.Set("name", name);
  Json steps = Json::List();
  for (const Json& step : source["steps"].Entries()) steps.Add(Step(step));
  record.Set("steps", std::move(steps));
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

Json ReadRecords(const std::filesystem::path& folder) {
  std::set<std::filesystem::path> files;
  for (const auto& entry : std::filesystem::directory_iterator(folder)) {
    if (entry.path().extension() == ".json") files.insert(entry.path());
  }
  Json records = Json::List();
  for (const std::filesystem::path& file : files) {
    const Json source = ReadFile(file);
    try {
      CheckRecord(file.stem(), source);
      records.Add(Record(source, file.stem()));
    } catch (const Error& error) {
      throw Error(file.string() + ": " + error.what());
    }
  }
  return records;
}

}  // namespace veloria::configuration
