#pragma once

#include <map>
#include <memory>
#include <vector>

#include "ads/plugin/DebugUtil.h"
#include "ads/plugin/IAdServiceProvider.h"
#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

// The one door to the ad networks. A request goes to the network of the lowest priority; when that one has no ad, to
// the next, until one has or the retries are used up.
class VelorAds {
 public:
  // Makes what speaks with a network; null when nobody knows it.
  using MakeProvider = std::function<std::unique_ptr<IAdServiceProvider>(VelorAds& ads, const AdService& service)>;

  // Time-outs run in the game time of `clock`.
  VelorAds(VelorAdsSettings settings, MakeProvider makeProvider, Component& clock);
  VelorAds(const VelorAds&) = delete;

  // May be changed until Configure.
  VelorAdsSettings Settings;
  DebugUtil Log;

  // Takes the networks from the settings, once.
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
  // By any result of the ad's request. Throw VelorAdsException when there is no such network.
  void DestroyBannerAd(const AdRequestResult& result) { Provider(result, "DestroyBannerAd").DestroyBannerAd(result); }
  void DestroyNativeAd(const AdRequestResult& result) { Provider(result, "DestroyNativeAd").DestroyNativeAd(result); }

  // Told by the networks: they begin with a request; an ad is seen.
  Event<const AdEvent&> OnBeforeRequest;
  Event<const AdEvent&> OnImpression;

  // Calls `onTimeOut` after so many seconds of game time, unless the handle is stopped before.
  RoutineHandle StartTimeOut(int seconds, std::function<void()> onTimeOut);

 private:
  // What its caller wants to hear of a request, whichever network serves it.
  struct Caller {
    AdItemCategoryType kind;
    OnAdResult onResult;
    OnAdError onError;
  };
  void Request(AdItemCategoryType kind, const AdRequestInfo& requestInfo, OnAdResult onResult, OnAdError onError);
  void Ask(IAdServiceProvider& provider, const AdRequestInfo& requestInfo, std::shared_ptr<const Caller> caller);
  void OnRequestAdResult(const AdRequestResult& result, const Caller& caller);
  void OnRequestAdError(IAdServiceProvider& failing, AdError error, std::shared_ptr<const Caller> caller);
  // The one of the lowest priority above that of `current`; null when there is none.
  IAdServiceProvider* NextProvider(const IAdServiceProvider* current) const;
  IAdServiceProvider& Provider(const AdRequestResult& result, const char* callingMethod) const;

  MakeProvider makeProvider_;
  Ref<Component> clock_;
  std::vector<std::unique_ptr<IAdServiceProvider>> providers_;
  std::map<std::string, int> retries_;  // failed attempts, by item
  bool isConfigured_ = false;
};

}  // namespace veloria
