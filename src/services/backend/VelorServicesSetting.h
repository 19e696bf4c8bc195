#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"
#include "services/backend/RequestType.h"

namespace veloria {

// Everything that can be set about the back end: addresses, the path of each request, time-outs and retries. It lies in
// assets/settings/VelorServicesSetting.json; the start-up then writes what the remote configuration says into it.
class VelorServicesSetting {
 public:
  enum class ServerType { offline, online };
  enum class LogLevel { none, errors, results, all };
  enum class Publisher { googlePlay, appStore, cafebazaar, sibApp, myket };  // the market of the build
  enum class PurchaseType { googlePlay, appStore, velorPay, cafebazaar, myket, sibApp, editor };
  struct ApiLink {
    std::string server;  // empty: the base address in use
    std::string link;
  };

  VelorServicesSetting(Json asset, std::string productToken);
  // From the assets and the configuration that ships with the game; throws Error when they are missing or damaged.
  static VelorServicesSetting Load();

  ServerType serverUse = ServerType::offline;
  std::vector<LogLevel> logLevel;
  std::string offlineUrl;
  std::string onlineUrl;
  std::string productToken;  // the game's own, for requests that need no player
  std::string webhookLink;   // where developers hear of rare trouble; empty: nowhere
  float timeout = 6;         // seconds
  bool useNativeHttpBackendAndroid = false;
  bool useNativeHttpBackendIos = false;
  bool useHttpRetry = false;
  int httpRetryMaxAttempts = 3;
  int httpRetryFirstJitterMinMs = 300;
  int httpRetryFirstJitterMaxMs = 800;
  int httpRetryNextJitterMinMs = 1000;
  int httpRetryNextJitterMaxMs = 2000;
  Publisher publisher = Publisher::googlePlay;
  PurchaseType purchaseType;  // the store of the build, see Application::StoreChannel
  std::map<RequestType, ApiLink> api;

  // The address of a request; throws Error when it has no path, so that only this request fails.
  std::string GetApiLinkThreadSafe(RequestType requestType) const;
  // The same with the application's name and version, and the player's id.
  std::string GetApiLink(RequestType requestType) const;
  bool NeedProductToken(RequestType requestType) const;
  bool IsLog(LogLevel level) const;
  // Some markets sell only where the players live. Their builds have tables, maps and prizes of their own.
  bool IsHomeMarket() const { return publisher == Publisher::cafebazaar || publisher == Publisher::myket; }

  // Any other member of the asset: store pages, texts to share, texts and intervals of notifications.
  template <typename T>
  T Get(std::string_view key) const {
    return asset_[key].As<T>();
  }

  static const char* NameOf(PurchaseType type);
  static const char* NameOf(Publisher type);

 private:
  Json asset_;
};

}  // namespace veloria
