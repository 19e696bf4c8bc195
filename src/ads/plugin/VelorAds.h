#pragma once

#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "ads/plugin/DebugUtil.h"
#include "ads/plugin/IAdServiceProvider.h"
#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

// Requests adverts from all ad networks. The network with the lowest priority number is asked first. If it has no
// advert, the next ones are asked, up to the permitted number of retries.
class VelorAds {
 public:
  // Creates the adapter for a network. Gives null if the network is unknown.
  using MakeProvider = std::function<std::unique_ptr<IAdServiceProvider>(VelorAds& ads, const AdService& service)>;

  // The time limits for the ad networks' answers are measured in the game time of the component `clock`.
  VelorAds(VelorAdsSettings settings, MakeProvider makeProvider, Component& clock);
  VelorAds(const VelorAds&) = delete;

  // The settings for adverts, which can be changed until `Configure` is called.
  VelorAdsSettings Settings;
  ads::DebugUtil Log;

  // Creates the adapters for the networks in the settings. Must be called once.
  void Configure();

  void RequestRewardedAd(const AdRequestInfo& requestInfo, OnAdResult onResult, OnAdError onError) {
    Request(AdItemCategoryType::RewardVideo, requestInfo, std::move(onResult), std::move(onError));
  }
  void RequestInterstitialAd(const AdRequestInfo& requestInfo, OnAdResult onResult, OnAdError onError) {
    Request(AdItemCategoryType::Interstitial, requestInfo, std::move(onResult), std::move(onError));
  }
  void RequestBannerAd(const AdRequestInfo& requestInfo, OnAdResult onResult, OnAdError onError) {
    Request(AdItemCategoryType::Banner, requestInfo, std::move(onResult), std::move(onError));
  }
  void RequestNativeAd(const AdRequestInfo& requestInfo, OnAdResult onResult, OnAdError onError) {
    Request(AdItemCategoryType::NativeBanner, requestInfo, std::move(onResult), std::move(onError));
  }
  // Removes the advert to which this result belongs. Throws VelorAdsException if its ad network is unknown.
  void DestroyBannerAd(const AdRequestResult& result) { Provider(result, "DestroyBannerAd").DestroyBannerAd(result); }
  void DestroyNativeAd(const AdRequestResult& result) { Provider(result, "DestroyNativeAd").DestroyNativeAd(result); }

  // These events are raised when an ad network begins to serve a request, and when an advert is visible.
  Event<const AdEvent&> OnBeforeRequest;
  Event<const AdEvent&> OnImpression;

  // Calls `onTimeOut` after this many seconds of game time, unless the caller stops the returned handle before.
  RoutineHandle StartTimeOut(int seconds, std::function<void()> onTimeOut);

 private:
  // The part of the game that has requested an advert. It is told the result, whichever ad network delivers the advert.
  struct Caller {
    AdItemCategoryType kind;
    OnAdResult onResult;
    OnAdError onError;
  };
  void Request(AdItemCategoryType kind, const AdRequestInfo& requestInfo, OnAdResult onResult, OnAdError onError);
  void Ask(IAdServiceProvider& provider, const AdRequestInfo& requestInfo, std::shared_ptr<const Caller> caller);
  void OnRequestAdResult(const AdRequestResult& result, const Caller& caller);
  void OnRequestAdError(IAdServiceProvider& failing, AdError error, std::shared_ptr<const Caller> caller);
  // The ad network to ask after `current` has failed, or null if there is none.
  IAdServiceProvider* NextProvider(const IAdServiceProvider* current) const;
  IAdServiceProvider& Provider(const AdRequestResult& result, const char* callingMethod) const;

  MakeProvider makeProvider_;
  Ref<Component> clock_;
  std::vector<std::unique_ptr<IAdServiceProvider>> providers_;
  // How many ad networks have already failed to deliver an advert, by the `ItemId` of the request.
  std::map<std::string, int> retries_;
  bool isConfigured_ = false;
};

}  // namespace veloria
