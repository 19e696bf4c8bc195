#pragma once

#include <string>
#include <vector>

#include "ads/plugin/AdRequestResult.h"
#include "engine/draw/Text.h"

namespace veloria {

class Json;

// One ad network. Lower priorities are asked first.
struct AdService {
  AdProviderType providerType = AdProviderType::Disabled;
  int priority = 0;
  std::string serviceAppAndroidKey;
  std::string serviceAppIosKey;
  // How many seconds the network may take for an ad.
  int rewardAdTimeOut = 0;
  int interstitialAdTimeOut = 0;
  int bannerAdTimeOut = 0;
  int nativeAdTimeOut = 0;
  bool isDebugging = false;
  bool isEnabled = false;

  int TimeOutOf(AdItemCategoryType kind) const;
};

// Where one network has the game's item.
struct AdItemProvider {
  AdProviderType providerType = AdProviderType::Disabled;
  std::string androidId;
  std::string iosId;
};

struct AdItem {
  std::string id;
  std::vector<AdItemProvider> adItemProviders;
};

// How much the plugin tells: a level and all before it.
enum class LogType { None = 1, Normal, Warning, Error, Exception };

// The plugin's own settings, from assets/settings/VelorAdsSettings.json. The rows of the networks are then changed by
// the configuration; nothing is written back.
struct VelorAdsSettings {
  LogType logType = LogType::Normal;
  int maxRetry = 3;  // how many further networks one request may try
  // For the texts of native ads; as they are when not set.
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
