#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"
#include "services/backend/RequestType.h"

namespace veloria {

// All settings for the connection to the back end: addresses, the path of each request, time limits and retries. They
// are read from assets/settings/VelorServicesSetting.json. The start then changes them as the remote configuration
// says.
class VelorServicesSetting {
 public:
  enum class ServerType { offline, online };
  enum class LogLevel { none, errors, results, all };
  enum class Publisher { googlePlay, appStore, cafebazaar, sibApp, myket };  // the store for which the game was built
  enum class PurchaseType { googlePlay, appStore, velorPay, cafebazaar, myket, sibApp, editor };
  struct ApiLink {
    std::string server;  // the address of the server that gets the request; if empty, the back end's usual address
    std::string link;
  };

  VelorServicesSetting(Json asset, std::string productToken);
  // Reads the settings from the assets and from the configuration that is shipped with the game. Throws Error if they
  // are missing or damaged.
  static VelorServicesSetting Load();

  ServerType serverUse = ServerType::offline;
  std::vector<LogLevel> logLevel;
  std::string offlineUrl;
  std::string onlineUrl;
  std::string productToken;  // the token that identifies the game in requests for which the player needs no account
  std::string webhookLink;   // the address at which developers are told about rare problems; may be empty
  float timeout = 6;         // the time limit of a request to the back end, in seconds
  bool useNativeHttpBackendAndroid = false;
  bool useNativeHttpBackendIos = false;
  bool useHttpRetry = false;
  int httpRetryMaxAttempts = 3;
  int httpRetryFirstJitterMinMs = 300;
  int httpRetryFirstJitterMaxMs = 800;
  int httpRetryNextJitterMinMs = 1000;
  int httpRetryNextJitterMaxMs = 2000;
  Publisher publisher = Publisher::googlePlay;
  PurchaseType purchaseType;  // the store through which players pay in this build of the game
  std::map<RequestType, ApiLink> api;

  // The address of a request. If the request has no path, throws Error, so that only this request fails.
  std::string GetApiLinkThreadSafe(RequestType requestType) const;
  // The address of a request, with the application's name and version and the player's id.
  std::string GetApiLink(RequestType requestType) const;
  bool NeedProductToken(RequestType requestType) const;
  bool IsLog(LogLevel level) const;
  // Whether the game was built for an Iranian store of Android apps. That edition has game tables and prizes of its
  // own.
  bool IsHomeMarket() const { return publisher == Publisher::cafebazaar || publisher == Publisher::myket; }

  // Reads any other value from the settings file, such as the address of a store page or the text of a notification.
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
