#include "services/backend/VelorServicesSetting.h"

#include "base/Error.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "server/configuration/Configuration.h"
#include "server/configuration/Records.h"

namespace veloria {

namespace {

// Requests that work before the player is registered.
constexpr std::string_view productRequests[] = {
    "register",   "getConfig",  "onlineActive",   "serverTime",   "actionRoomData",        "clan_seasons",
    "clan_rules", "game_rules", "actionDuelData", "get_counters", "get_visitor_game_mode", "daro_rize_rules"};

constexpr const char* serverTypes[] = {"offline", "online"};
constexpr const char* logLevels[] = {"none", "errors", "results", "all"};
constexpr const char* publishers[] = {"googlePlay", "appStore", "cafebazaar", "sibApp", "myket"};
constexpr const char* purchaseTypes[] = {"googlePlay", "appStore", "velorPay", "cafebazaar",
                                         "myket",      "sibApp",   "editor"};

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
  offlineUrl = asset_.Get("offlineUrl", offlineUrl);
  onlineUrl = asset_.Get("onlineUrl", onlineUrl);
  timeout = asset_.Get("timeout", timeout);
  useNativeHttpBackendAndroid = asset_.Get("useNativeHttpBackendAndroid", useNativeHttpBackendAndroid);
  useHttpRetry = asset_.Get("useHttpRetry", useHttpRetry);
  publisher = Named<Publisher>(asset_["publisher"], publishers);
  purchaseType = GetPurchaseType(asset_.Get("marketType", 0));
  for (const auto& [requestType, row] : asset_["api"].Members()) {
    if (row.IsRecord()) {
      api.push_back({requestType, row.Get("server", ""), row.Get("link", "")});
    } else {
      api.push_back({requestType, "", row.As<std::string>()});
    }
  }
}

std::string VelorServicesSetting::GetApiLinkThreadSafe(RequestType requestType) const {
  for (const ApiLink& row : api) {
    if (row.requestType != requestType) continue;
    const std::string& base = serverUse == ServerType::online ? onlineUrl : offlineUrl;
    return (row.server.empty() ? base : row.server) + row.link;
  }
  return "null";
}

std::string VelorServicesSetting::GetApiLink(RequestType requestType) const {
  const std::string link = GetApiLinkThreadSafe(requestType);
  if (link == "null") return link;
  const std::string package = Application::PackageId();
  const std::string player = "/" + Preferences::GetString("client_id", "none");
  return link + package.substr(package.rfind('.') + 1) + "/" + Application::Version() +
         (requestType == "register" ? "" : player);
}

bool VelorServicesSetting::NeedProductToken(RequestType requestType) const {
  return std::find(std::begin(productRequests), std::end(productRequests), requestType) != std::end(productRequests);
}

bool VelorServicesSetting::IsLog(LogLevel level) const {
  return std::any_of(logLevel.begin(), logLevel.end(),
                     [level](LogLevel one) { return one == level || one == LogLevel::all; });
}

VelorServicesSetting::PurchaseType VelorServicesSetting::GetPurchaseType(int marketType) {
  using enum PurchaseType;
  constexpr PurchaseType channels[] = {velorPay, googlePlay, appStore, myket, cafebazaar, sibApp, velorPay};
  return marketType > 0 && marketType < static_cast<int>(std::size(channels)) ? channels[marketType] : velorPay;
}

const char* VelorServicesSetting::NameOf(PurchaseType type) { return purchaseTypes[static_cast<int>(type)]; }

}  // namespace veloria
