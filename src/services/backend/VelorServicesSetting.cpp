/*
 * Loads the settings for the back end and builds the addresses of requests from them. `Load`
 * brings together the settings file and the product token, and the constructor turns them into
 * fields, with names converted to enum values. The address methods and `IsLog` read these public
 * fields at each call, so a later change to a field counts from the next call on.
 */
#include "services/backend/VelorServicesSetting.h"

#include "base/Error.h"
#include "base/Log.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "server/configuration/Configuration.h"
#include "server/configuration/Records.h"

namespace veloria {

namespace {

// The requests that a player can send before they are registered.
constexpr RequestType productRequests[] = {
    RequestType::register_,      RequestType::getConfig,    RequestType::onlineActive,
    RequestType::serverTime,     RequestType::clan_seasons, RequestType::clan_rules,
    RequestType::game_rules,     RequestType::get_counters, RequestType::get_visitor_game_mode,
    RequestType::daro_rize_rules};

// The order of each list must be that of its enum, because `Named` turns an index into a value and
// `NameOf` goes the other way. The two store lists differ: "cafebazaar" is 2 as a publisher but 3
// as a purchase type.
constexpr const char* serverTypes[] = {"offline", "online"};
constexpr const char* logLevels[] = {"none", "errors", "results", "all"};
constexpr const char* publishers[] = {"googlePlay", "appStore", "cafebazaar", "sibApp", "myket"};
constexpr const char* purchaseTypes[] = {"googlePlay", "appStore", "velorPay", "cafebazaar",
                                         "myket",      "sibApp",   "editor"};

// Finds the enum value by the position of the name, which must match exactly, including its case.
// An unknown name throws, and so makes the whole loading fail.
template <typename Enum, std::size_t count>
Enum Named(const Json& name, const char* const (&names)[count]) {
  for (std::size_t i = 0; i < count; ++i) {
    if (name.As<std::string>() == names[i]) return static_cast<Enum>(i);
  }
  throw Error("Back-end settings: unknown name " + name.Write());
}

}  // namespace

VelorServicesSetting VelorServicesSetting::Load() {
  return {configuration::ReadFile(Application::AssetsFolder() + "/settings/VelorServicesSetting.json"),
          configuration::ReadFile(configuration::Folder() / "product.json")["token"].As<std::string>()};
}

VelorServicesSetting::VelorServicesSetting(Json asset, std::string token)
    : productToken(std::move(token)), asset_(std::move(asset)) {
  serverUse = Named<ServerType>(asset_["serverUse"], serverTypes);
  for (const Json& level : asset_["logLevel"].Entries()) logLevel.push_back(Named<LogLevel>(level, logLevels));
  offlineUrl = asset_.GetChecked("offlineUrl", offlineUrl);
  onlineUrl = asset_.GetChecked("onlineUrl", onlineUrl);
  webhookLink = asset_.GetChecked("webhookLink", webhookLink);
  timeout = asset_.GetChecked("timeout", timeout);
  useNativeHttpBackendAndroid = asset_.GetChecked("useNativeHttpBackendAndroid", useNativeHttpBackendAndroid);
  useHttpRetry = asset_.GetChecked("useHttpRetry", useHttpRetry);
  httpRetryMaxAttempts = asset_.GetChecked("httpRetryMaxAttempts", httpRetryMaxAttempts);
  httpRetryFirstJitterMinMs = asset_.GetChecked("httpRetryFirstJitterMinMs", httpRetryFirstJitterMinMs);
  httpRetryFirstJitterMaxMs = asset_.GetChecked("httpRetryFirstJitterMaxMs", httpRetryFirstJitterMaxMs);
  httpRetryNextJitterMinMs = asset_.GetChecked("httpRetryNextJitterMinMs", httpRetryNextJitterMinMs);
  httpRetryNextJitterMaxMs = asset_.GetChecked("httpRetryNextJitterMaxMs", httpRetryNextJitterMaxMs);
  publisher = Named<Publisher>(asset_["publisher"], publishers);
  // The purchase type comes from the application's store channel, not from the settings file.
  purchaseType = Named<PurchaseType>(Application::StoreChannel(), purchaseTypes);
  // Each row has its own guard, so a row that throws is left out and the others are still read.
  // `GetApiLinkThreadSafe` then throws for that request alone.
  for (const auto& [name, row] : asset_["api"].Members()) {
    log::Guard("Back-end settings", [&] {
      // `register` is a C++ keyword, so the enum needs the underscore that the file's name lacks.
      // A row that is a plain text has no server of its own and gets the usual address.
      api[FromName<RequestType>(name == "register" ? "register_" : name)] =
          row.IsRecord() ? ApiLink{row.GetChecked("server", ""), row.GetChecked("link", "")}
                         : ApiLink{"", row.As<std::string>()};
    });
  }
}

std::string VelorServicesSetting::GetApiLinkThreadSafe(RequestType requestType) const {
  const auto row = api.find(requestType);
  if (row == api.end()) throw Error("Back-end settings: no path for " + veloria::NameOf(requestType));
  const auto& [server, link] = row->second;
  // Address and path are joined without a separator, so one of them must contain the slash.
  const std::string& base = serverUse == ServerType::online ? onlineUrl : offlineUrl;
  return (server.empty() ? base : server) + link;
}

std::string VelorServicesSetting::GetApiLink(RequestType requestType) const {
  const std::string link = GetApiLinkThreadSafe(requestType);
  const std::string package = Application::PackageId();
  // The package's last part follows the link directly: with "com.example.game", version 2.1 and
  // player 57, the link gets "game/2.1/57" at its end. An id without a dot is used whole, because
  // `npos + 1` is 0. Registration leaves out the player.
  const std::string player = "/" + Preferences::GetString("client_id", "none");
  return link + package.substr(package.rfind('.') + 1) + "/" + Application::Version() +
         (requestType == RequestType::register_ ? "" : player);
}

bool VelorServicesSetting::NeedProductToken(RequestType requestType) const {
  return std::find(std::begin(productRequests), std::end(productRequests), requestType) != std::end(productRequests);
}

// Levels aren't ranked: `results` in the list doesn't include `errors`. Only `all` covers the
// other levels, and an empty list logs nothing.
bool VelorServicesSetting::IsLog(LogLevel level) const {
  return std::any_of(logLevel.begin(), logLevel.end(),
                     [level](LogLevel one) { return one == level || one == LogLevel::all; });
}

const char* VelorServicesSetting::NameOf(PurchaseType type) { return purchaseTypes[static_cast<int>(type)]; }
const char* VelorServicesSetting::NameOf(Publisher type) { return publishers[static_cast<int>(type)]; }

}  // namespace veloria
