#pragma once

#include <string>
#include <vector>

#include "ads/plugin/AdRequestResult.h"
#include "engine/draw/Text.h"

namespace veloria {

class Json;

// The settings of an ad network. Networks with lower priority numbers are asked first.
struct AdService {
  AdProviderType providerType = AdProviderType::Disabled;
  int priority = 0;
  std::string serviceAppAndroidKey;
  std::string serviceAppIosKey;
  // How many seconds the ad network may take to deliver each kind of advert.
  int rewardAdTimeOut = 0;
  int interstitialAdTimeOut = 0;
  int bannerAdTimeOut = 0;
  int nativeAdTimeOut = 0;
  bool isDebugging = false;
  bool isEnabled = false;

  int TimeOutOf(AdItemCategoryType kind) const;
};

// The id under which an ad network knows one of the places where the game shows adverts.
struct AdItemProvider {
  AdProviderType providerType = AdProviderType::Disabled;
  std::string androidId;
  std::string iosId;
};

struct AdItem {
  std::string id;
  std::vector<AdItemProvider> adItemProviders;
};

// How much is written to the log about adverts. Each level includes those before it.
enum class LogType { None = 1, Normal, Warning, Error, Exception };

// The settings for adverts, from assets/settings/VelorAdsSettings.json. After they were read, the server's
// configuration can change those of each ad network; the file stays as it is.
struct VelorAdsSettings {
  LogType logType = LogType::Normal;
  int maxRetry = 3;  // at most how many other ad networks are asked if the first one has no advert
  // The fonts for the texts of native adverts, in English and Persian. Without them the texts keep the fonts of their
  // screen.
  std::optional<Font> enFont;
  std::optional<Font> faFont;
  std::vector<AdService> adProviders;
  std::vector<AdItem> rewardedVideoAdsConfig;
  std::vector<AdItem> interstitialAdsConfig;
  std::vector<AdItem> bannerAdsConfig;
  std::vector<AdItem> nativeBannerAdsConfig;

  static VelorAdsSettings Read(const Json& json);
  const std::vector<AdItem>& ItemsOf(AdItemCategoryType kind) const;
};

}  // namespace veloria
