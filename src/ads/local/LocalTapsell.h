#pragma once

#include <functional>
#include <map>

#include "ads/sdk/TapsellSdk.h"

namespace veloria {

class LocalAdHost;
class LocalNative;

// Simulates the ad network Tapsell.
class LocalTapsell : public TapsellSdk {
 public:
  explicit LocalTapsell(LocalAdHost& host) : host_(host) {}

  void RequestAd(AdItemCategoryType kind, const std::string& zone, OnSuccess onSuccess, OnFailure onFailure) override;
  void ShowRewardedAd(const std::string& responseId, Listener listener) override { ShowFilm(responseId, listener); }
  void ShowInterstitialAd(const std::string& responseId, Listener listener) override { ShowFilm(responseId, listener); }
  void ShowBannerAd(const std::string& responseId, BannerPosition position, Listener listener) override;
  void ShowNativeAd(const std::string& responseId, const NativeAdView& view, Listener listener) override;
  void DestroyBannerAd(const std::string& responseId) override { ads_.erase(responseId); }
  void DestroyNativeAd(const std::string& responseId) override { ads_.erase(responseId); }

 private:
  struct Ad {
    std::string zone;
    // The banner or native advert on the screen, which disappears when this pointer is released.
    std::shared_ptr<void> seen;
  };
  void ShowFilm(const std::string& responseId, const Listener& listener);
  void Tell(const std::string& zone, std::function<void()> notification);

  LocalAdHost& host_;
  std::map<std::string, Ad> ads_;  // the loaded adverts, by the id that the simulated ad network has given to each
  int lastId_ = 0;
};

}  // namespace veloria
