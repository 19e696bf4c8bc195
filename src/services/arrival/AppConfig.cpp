/*
 * Reads the back end's configuration and answers questions about it for the running version.
 * `FromJson` fills an `AppConfig`, and `ConfigRules` takes it over and parses the JSON text in its
 * `data` field once, in the constructor. Most answers then combine a field of the configuration
 * with a setting from that inner text. Errors are treated differently: `FromJson` throws on text
 * that it can't use, while `ConfigRules` logs the problem and goes on with defaults.
 */
#include "services/arrival/AppConfig.h"

#include "base/Log.h"
#include "base/Version.h"

namespace veloria {

AppConfig AppConfig::FromJson(std::string_view text) {
  const Json json = Json::Parse(text);
  json.Members();  // throws an exception if the app configuration isn't a JSON object
  AppConfig config;
  config.product_id = json.GetChecked("product_id", "");
  config.version = json.GetChecked("version", "");
  config.active = json.GetChecked("active", false);
  config.force = json.GetChecked("force", false);
  config.data = json.GetChecked("data", "");
  config.changes = json.GetChecked("changes", "");
  config.server_time = json.GetChecked("server_time", "");
  config.midnight_diff = json.GetChecked("midnight_diff", 0.0);
  config.game_data = json.GetChecked("game_data", "");
  config.game_event_challenge_data = json.GetChecked("game_event_challenge_data", "");
  return config;
}

// Uses the same keys as `FromJson`, because the stored text is read back through it when the
// servers can't be reached. A field that is added to only one of the two would be lost on the way.
std::string AppConfig::ToJson() const {
  return Json(Json::Record{{"product_id", product_id},
                           {"version", version},
                           {"active", active},
                           {"force", force},
                           {"data", data},
                           {"changes", changes},
                           {"server_time", server_time},
                           {"midnight_diff", midnight_diff},
                           {"game_data", game_data},
                           {"game_event_challenge_data", game_event_challenge_data}})
      .Write();
}

ConfigRules::ConfigRules(AppConfig config, std::string runningVersion)
    : config_(std::move(config)), runningVersion_(std::move(runningVersion)) {
  // If the settings in the app configuration can't be read, all features stay open, and players needn't update the
  // game.
  log::Guard("Settings of the app configuration", [this] {
    // Parses into a local value and checks that it is an object before storing it, so after a
    // failure `appData_` is still the empty record it began as.
    Json data = Json::Parse(config_.data);
    data.Members();
    appData_ = std::move(data);
  });
}

std::vector<std::string> ConfigRules::ActiveVersions() const {
  std::vector<std::string> versions;
  log::Guard("active_version", [&] {
    const Json* list = appData_.Find("active_version");
    // Without a list the result is empty, which the callers take as no restriction.
    if (!list) return;
    // Reads the list of the game's versions, which some servers send as a text.
    const Json read = list->IsText() ? Json::Parse(list->As<std::string>()) : *list;
    for (const Json& version : read.Entries()) versions.push_back(version.As<std::string>());
  });
  return versions;
}

bool ConfigRules::IsRetired() const {
  const std::vector<std::string> versions = ActiveVersions();
  // Versions are compared as whole texts: with the list "1.2", "1.3", version "1.1" is retired. An
  // empty list retires nobody.
  return !versions.empty() && std::find(versions.begin(), versions.end(), runningVersion_) == versions.end();
}

bool ConfigRules::IsNewerThanServices() const {
  bool isNewer = false;
  // If either version can't be parsed, the answer stays false.
  log::Guard("version", [&] { isNewer = ParseVersion(runningVersion_) > ParseVersion(config_.version); });
  return isNewer;
}

// Both the general switch and the one for this platform must be on. The fallbacks differ on
// purpose of effect: a missing "active_android" leaves the game open, and a missing
// "force_android" forces no update.
bool ConfigRules::IsActive() const { return config_.active && Flag("active_android", true); }
bool ConfigRules::IsForced() const { return config_.force && Flag("force_android", false); }

bool ConfigRules::HasOptionalUpdate() const {
  const std::vector<std::string> versions = ActiveVersions();
  // Only the last entry of the list counts as the current version. With "1.2", "1.3" and the flag
  // set, version "1.2" is offered an update and "1.3" isn't.
  return !versions.empty() && Flag("optional_change", false) &&
         versions.back().find(runningVersion_) == std::string::npos;
}

bool ConfigRules::HasNewVersionMessage() const {
  return config_.version != runningVersion_ && !config_.changes.empty();
}

std::string ConfigRules::MarketLink(std::string_view channel) const {
  static constexpr std::pair<std::string_view, const char*> keys[] = {
      {"googlePlay", "google_link"}, {"appStore", "appleapps_link"}, {"velorPay", "direct_link"},
      {"cafebazaar", "bazaar_link"}, {"myket", "myket_link"},        {"sibApp", "sibapp_link"}};
  for (const auto& [name, key] : keys) {
    if (name == channel && appData_.Has(key)) return TextOf(key);
  }
  // Reached by a channel that isn't in the table, and by one whose key is missing from the
  // settings, such as "myket" without "myket_link".
  return TextOf("direct_link");
}

}  // namespace veloria
