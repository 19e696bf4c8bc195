#include "server/configuration/Configuration.h"

#include "base/Error.h"
#include "server/configuration/Checks.h"
#include "server/configuration/Records.h"

namespace veloria::configuration {

namespace {

Json ReadChecked(const std::filesystem::path& file, void (*check)(const Json&)) {
  Json value = ReadFile(file);
  try {
    check(value);
  } catch (const Error& error) {
    throw Error(file.string() + ": " + error.what());
  }
  return value;
}

}  // namespace

std::filesystem::path Folder() { return VELORIA_CONFIGURATION_FOLDER; }

Configuration::Configuration(const std::filesystem::path& folder)
    : startup_(ReadChecked(folder / "startup.json", CheckStartup)),
      application_(ReadChecked(folder / "application.json", CheckApplication)),
      productToken_(ReadFile(folder / "product.json")["token"].As<std::string>()) {
  application_.Set("game_data", ReadRecords(folder / "game_data"));
  application_.Set("game_event_challenge_data", ReadRecords(folder / "challenges"));
}

Json Configuration::Application(const std::string& serverTime) const {
  Json sent;
  for (const char* key : {"product_id", "version", "active", "force"}) sent.Set(key, application_[key]);
  sent.Set("data", application_["data"].Write());
  sent.Set("changes", application_.Get("changes", ""));
  sent.Set("server_time", serverTime);
  sent.Set("midnight_diff", application_.Get("midnight_diff", 0.0));
  for (const char* key : {"game_data", "game_event_challenge_data"}) sent.Set(key, application_[key].Write());
  return sent;
}

Json Configuration::Setting(std::string_view key) const {
  const Json* setting = application_["data"].Find(key);
  return setting ? *setting : Json();
}

}  // namespace veloria::configuration
