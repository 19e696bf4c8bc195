#pragma once

#include <map>
#include <memory>
#include <vector>

#include "ads/plugin/DebugUtil.h"
#include "ads/plugin/IAdServiceProvider.h"
#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

// The game's way to all ad networks. A request goes to the network with the lowest priority number. If that network has
// no advert, the next one is asked, until one has an advert or the number of retries is used up.
class VelorAds {
 public:
  // Creates the adapter for a network. Gives null if the network is unknown.
  using MakeProvider = std::function<std::unique_ptr<IAdServiceProvider>(VelorAds& ads, const AdService& service)>;

  // Time limits are measured in the game time of `clock`.
  VelorAds(VelorAdsSettings settings, MakeProvider makeProvider, Component& clock);
  VelorAds(const VelorAds&) = delete;

  // The plugin's settings, which can be changed until `Configure` is called.
  VelorAdsSettings Settings;
  DebugUtil Log;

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
  // Removes an advert, which any result of its request identifies. Throws VelorAdsException if there is no such
  // network.
  void DestroyBannerAd(const AdRequestResult& result) { Provider(result, "DestroyBannerAd").DestroyBannerAd(result); }
  void DestroyNativeAd(const AdRequestResult& result) { Provider(result, "DestroyNativeAd").DestroyNativeAd(result); }

  // Told when a network begins to serve a request, and when an advert is visible.
  Event<const AdEvent&> OnBeforeRequest;
  Event<const AdEvent&> OnImpression;

  // Calls `onTimeOut` after this many seconds of game time, unless the handle is stopped before.
  RoutineHandle StartTimeOut(int seconds, std::function<void()> onTimeOut);

 private:
  // The callbacks of a request for an advert. They stay the same, whichever ad network serves the request.
  struct Caller {
    AdItemCategoryType kind;
    OnAdResult onResult;
    OnAdError onError;
  };
  void Request(AdItemCategoryType kind, const AdRequestInfo& requestInfo, OnAdResult onResult, OnAdError onError);
  void Ask(IAdServiceProvider& provider, const AdRequestInfo& requestInfo, std::shared_ptr<const Caller> caller);
  void OnRequestAdResult(const AdRequestResult& result, const Caller& caller);
  void OnRequestAdError(IAdServiceProvider& failing, AdError error, std::shared_ptr<const Caller> caller);
  // The ad network that is asked after `current`, or null if there is none.
  IAdServiceProvider* NextProvider(const IAdServiceProvider* current) const;
  IAdServiceProvider& Provider(const AdRequestResult& result, const char* callingMethod) const;

  MakeProvider makeProvider_;
  Ref<Component> clock_;
  std::vector<std::unique_ptr<IAdServiceProvider>> providers_;
  // The number of failed attempts to get an advert, by the item for which it was requested.
  std::map<std::string, int> retries_;
  bool isConfigured_ = false;
};

}  // namespace veloria
