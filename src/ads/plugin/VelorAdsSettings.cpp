#include "ads/plugin/VelorAdsSettings.h"

#include "base/Json.h"

namespace veloria {

namespace {

// By name; a name of no network leaves the row to nobody.
AdProviderType ReadProvider(const Json& row) {
  const std::string name = row.Get(row.Has("providerType") ? "providerType" : "serviceType", "");
  return AdsUtil::FindProvider(name).value_or(AdProviderType::Disabled);
}

AdService ReadService(const Json& row) {
  AdService service;
  service.providerType = ReadProvider(row);
  service.priority = row.Get("priority", 0);
  service.serviceAppAndroidKey = row.Get("serviceAppAndroidKey", "");
  service.serviceAppIosKey = row.Get("serviceAppIosKey", "");
  service.rewardAdTimeOut = row.Get("rewardAdTimeOut", 0);
  service.interstitialAdTimeOut = row.Get("interstitialAdTimeOut", 0);
  service.bannerAdTimeOut = row.Get("bannerAdTimeOut", 0);
  service.nativeAdTimeOut = row.Get("nativeAdTimeOut", 0);
  service.isDebugging = row.Get("isDebugging", false);
  service.isEnabled = row.Get("isEnabled", false);
  return service;
}

template <typename Read>
auto ReadList(const Json& json, std::string_view key, Read read) {
  std::vector<decltype(read(json))> list;
  if (const Json* found = json.Find(key)) {
    for (const Json& entry : found->Entries()) list.push_back(read(entry));
  }
  return list;
}

AdItem ReadItem(const Json& item) {
  return {item["id"].As<std::string>(), ReadList(item, "adItemProviders", [](const Json& row) {
            return AdItemProvider{ReadProvider(row), row.Get("androidId", ""), row.Get("iosId", "")};
          })};
}

std::optional<Font> ReadFont(const Json& json, std::string_view key) {
  const std::string name = json.Get(key, "");
  if (name.empty()) return std::nullopt;
  return name == "Bold" ? Font::Bold : Font::Regular;
}

}  // namespace

int AdService::TimeOutOf(AdItemCategoryType kind) const {
  switch (kind) {
    case AdItemCategoryType::RewardVideo:
      return rewardAdTimeOut;
    case AdItemCategoryType::Interstitial:
      return interstitialAdTimeOut;
    case AdItemCategoryType::Banner:
      return bannerAdTimeOut;
    default:
      return nativeAdTimeOut;
  }
}

VelorAdsSettings VelorAdsSettings::Read(const Json& json) {
  constexpr std::array levels = {"None", "Normal", "Warning", "Error", "Exception"};
  VelorAdsSettings settings;
  const auto level = std::ranges::find(levels, json.Get("logType", "Normal"));
  if (level != levels.end()) settings.logType = static_cast<LogType>(level - levels.begin() + 1);
  settings.maxRetry = json.Get("maxRetry", settings.maxRetry);
  settings.enFont = ReadFont(json, "enFont");
  settings.faFont = ReadFont(json, "faFont");
  settings.adProviders = ReadList(json, "adProviders", ReadService);
  settings.rewardedVideoAdsConfig = ReadList(json, "rewardedVideoAdsConfig", ReadItem);
  settings.interstitialAdsConfig = ReadList(json, "interstitialAdsConfig", ReadItem);
  settings.bannerAdsConfig = ReadList(json, "bannerAdsConfig", ReadItem);
  settings.nativeBannerAdsConfig = ReadList(json, "nativeBannerAdsConfig", ReadItem);
  return settings;
}

const std::vector<AdItem>& VelorAdsSettings::ItemsOf(AdItemCategoryType kind) const {
  static const std::vector<AdItem> none;
  switch (kind) {
    case AdItemCategoryType::RewardVideo:
      return rewardedVideoAdsConfig;
    case AdItemCategoryType::Interstitial:
      return interstitialAdsConfig;
    case AdItemCategoryType::Banner:
      return bannerAdsConfig;
    case AdItemCategoryType::NativeBanner:
      return nativeBannerAdsConfig;
    default:
      return none;
  }
}

}  // namespace veloria
