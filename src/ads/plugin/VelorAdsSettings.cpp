/*
 * Turns the JSON settings for adverts into a `VelorAdsSettings`. `Read` takes the general values
 * itself and fills the lists through `ReadList`, which runs `ReadService` or `ReadItem` on each
 * entry; `ReadItem` in turn uses it for the rows nested in a place. Later the ad networks'
 * adapters pick the part they need by kind of advert, with `TimeOutOf` for the time limit and
 * `ItemsOf` for the places.
 */
#include "ads/plugin/VelorAdsSettings.h"

#include "base/Json.h"

namespace veloria {

namespace {

// Reads which ad network a row of the settings is about. Rows with an unknown name count as switched off.
AdProviderType ReadProvider(const Json& row) {
  // The name may stand under either key. If a row has both, `providerType` wins.
  const std::string name = row.GetChecked(row.Has("providerType") ? "providerType" : "serviceType", "");
  return AdsUtil::FindProvider(name).value_or(AdProviderType::Disabled);
}

AdService ReadService(const Json& row) {
  AdService service;
  service.providerType = ReadProvider(row);
  service.priority = row.GetChecked("priority", 0);
  service.serviceAppAndroidKey = row.GetChecked("serviceAppAndroidKey", "");
  service.serviceAppIosKey = row.GetChecked("serviceAppIosKey", "");
  service.rewardAdTimeOut = row.GetChecked("rewardAdTimeOut", 0);
  service.interstitialAdTimeOut = row.GetChecked("interstitialAdTimeOut", 0);
  service.bannerAdTimeOut = row.GetChecked("bannerAdTimeOut", 0);
  service.nativeAdTimeOut = row.GetChecked("nativeAdTimeOut", 0);
  service.isDebugging = row.GetChecked("isDebugging", false);
  service.isEnabled = row.GetChecked("isEnabled", false);
  return service;
}

template <typename Read>
auto ReadList(const Json& json, std::string_view key, Read read) {
  // The element type is whatever `read` returns. Inside `decltype` nothing is called, so `json`
  // only lends its type there. A missing key gives an empty list.
  std::vector<decltype(read(json))> list;
  if (const Json* found = json.Find(key)) {
    for (const Json& entry : found->Entries()) list.push_back(read(entry));
  }
  return list;
}

AdItem ReadItem(const Json& item) {
  return {item["id"].As<std::string>(), ReadList(item, "adItemProviders", [](const Json& row) {
            return AdItemProvider{ReadProvider(row), row.GetChecked("androidId", ""), row.GetChecked("iosId", "")};
          })};
}

std::optional<Font> ReadFont(const Json& json, std::string_view key) {
  const std::string name = json.GetChecked(key, "");
  // No font is different from `Font::Regular`: without one, `ViewUtil::SetText` leaves the label's
  // own font. A name other than "Bold" gives `Font::Regular`.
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
    // Covers native adverts, and also a kind that has no case of its own.
    default:
      return nativeAdTimeOut;
  }
}

VelorAdsSettings VelorAdsSettings::Read(const Json& json) {
  constexpr std::array levels = {"None", "Normal", "Warning", "Error", "Exception"};
  VelorAdsSettings settings;
  const auto level = std::ranges::find(levels, json.GetChecked("logType", "Normal"));
  // `LogType` starts at 1 but the array at 0, hence the added 1: "Warning" is at index 2 and
  // becomes 3, which is `LogType::Warning`. The array must therefore keep the order of the enum.
  // An unknown name leaves the default, `Normal`.
  if (level != levels.end()) settings.logType = static_cast<LogType>(level - levels.begin() + 1);
  settings.maxRetry = json.GetChecked("maxRetry", settings.maxRetry);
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
  // Static because the method returns a reference, which must stay valid after the call.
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
