#pragma once

#include <functional>

#include "ads/plugin/AdRequestInfo.h"
#include "engine/Component.h"

namespace veloria {

// The game's side of all adverts. Whoever asks for one hears one end, once, whatever the networks do.
//
//   AdsManager::RequestVideoAd({.ItemId = "spin"}, [] { Turn(); }, [](const std::string&) { ShowBackKey(); });
class AdsManager : public Component {
 public:
  using Done = std::function<void()>;
  using Failed = std::function<void(const std::string& error)>;
  static inline Ref<AdsManager> Instance;

  // A film that is paid for: `onReward` when it was watched to its end, else `onError` with "Skipped", "Closed" or what
  // went wrong. Both are heard when nothing covers the game any more.
  static void RequestVideoAd(const AdRequestInfo& requestInfo, Done onReward, Failed onError);
  // A film between two screens: `onDone` with or without it.
  static void RequestInterstitialAd(const AdRequestInfo& requestInfo, Done onDone);
  // An advert inside a screen: fills the request's `NativeAdView`. `onImpression` is when to show it.
  static void RequestNativeAd(const AdRequestInfo& requestInfo, Done onImpression, Done onError = {});

  // Where adverts may be; the configuration turns them off.
  bool doubleGift = true;
  bool luckyWheel = true;
  bool cinemaPreRoll = true;
  bool offlineGameStart = true;
  bool cinemaBanner = true;
  bool messageNativeAds = true;
  bool specialOfferNativeAds = true;
  bool onlineDoubleGift = true;
  bool clansAds = true;

  void Awake() override { Instance = this; }
  static void Describe(Type& type) {}
};

}  // namespace veloria
