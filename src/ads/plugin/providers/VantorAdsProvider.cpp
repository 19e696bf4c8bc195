/*
 * Turns a request for an advert into calls of the VantorAds SDK, and the SDK's callbacks into
 * results for the call. Video adverts go from Begin() through Load to Show(), while banners take
 * their own path through BeginBanner(). The callbacks hold `this` and a copy of the call, so the
 * provider must outlive them.
 */
#include "ads/plugin/providers/VantorAdsProvider.h"

#include "engine/platform/Application.h"

namespace veloria {

VantorAdsProvider::VantorAdsProvider(VelorAds& ads, AdService service, VantorAdsSdk& sdk)
    : AdProvider(ads, std::move(service)), sdk_(sdk) {
  if (!sdk_.IsSupported()) {
    ads_.Log.LogWarning(Name(), "Configure",
                        "VantorAds not Supported on Current Platform [" + std::string(Application::Platform()) + "]");
    return;
  }
  // The SDK object comes from outside and may already be running; then its debug mode and key stay
  // as they are.
  if (sdk_.IsInitialized()) return;
  sdk_.SetDebugMode(GetService().isDebugging);
  const auto onComplete = [this] { ads_.Log.LogNormal(Name(), "Constructor", "VantorAds Initialized Successfully"); };
  const auto onFailed = [this](const std::string& error, const std::string& message) {
    ads_.Log.LogWarning(Name(), "Constructor",
                        "VantorAds Initialized Failed, Error : " + error + " - Message: " + message);
  };
  // The two callbacks only write to the log. No flag is kept here, because IsReady() asks the SDK
  // itself.
  sdk_.Initialize(GetService().serviceAppAndroidKey, Application::IsDebug(), {onComplete, onFailed});
}

void VantorAdsProvider::Begin(const CallRef& call) {
  if (call->kind == AdItemCategoryType::Banner) return BeginBanner(call);
  VantorAdsLoadWrapper listener;
  listener.onAdLoaded = [this, call](const std::string& placement) {
    // The call may have ended while the advert was loading; a late answer is then dropped, neither
    // shown nor reported.
    if (!IsRunning(call)) return;
    Release(call);
    Show(call, placement);
  };
  listener.onAdFailedToLoad = [this, call](const std::string& placement, const std::string& error,
                                           const std::string& message) {
    if (!IsRunning(call)) return;
    Release(call);
    FailWith(call, placement, error, message);
  };
  sdk_.Load(call->Zone(), std::move(listener));
}

void VantorAdsProvider::Show(const CallRef& call, const std::string& placement) {
  VantorAdsShowWrapper listener;
  listener.onShowStart = [this, call](const std::string&) { TellImpression(call); };
  listener.onShowClick = [this, call](const std::string&) { Tell(call, AdStatus::Clicked); };
  listener.onShowComplete = [this, call](const std::string&, VantorAdsCompletion completion) {
    // An interstitial gives no reward, so it counts as closed however it ended. For the other
    // videos only Completed earns the reward; Skipped and Unknown both become Skipped.
    if (call->kind == AdItemCategoryType::Interstitial) return Tell(call, AdStatus::Closed);
    Tell(call, completion == VantorAdsCompletion::Completed ? AdStatus::Reward : AdStatus::Skipped);
  };
  listener.onShowFailure = [this, call, placement](const std::string&, const std::string& error,
                                                   const std::string& message) {
    FailWith(call, placement, error, message);
  };
  sdk_.Show(placement, std::move(listener));
}

void VantorAdsProvider::BeginBanner(const CallRef& call) {
  // Must come before loading, since neither LoadBanner nor ShowBanner takes a position.
  sdk_.SetBannerPosition(call->info.Position);
  const auto onLoaded = [this, call] {
    Release(call);
    sdk_.ShowBanner(call->Zone(), [this, call] { Tell(call, AdStatus::Clicked); });
    // ShowBanner has a callback for clicks only, so the impression is told as soon as the banner
    // has been asked to show.
    TellImpression(call);
  };
  const auto onError = [this, call](const std::string& message) {
    Release(call);
    WarnAndFail(call, message);
  };
  sdk_.LoadBanner(call->Zone(), onLoaded, onError);
}

void VantorAdsProvider::FailWith(const CallRef& call, const std::string& placement, const std::string& error,
                                 const std::string& message) const {
  // Error "E1" with message "none" gives "ERR: [E1] - Message: [none]". Only the log also gets the
  // placement.
  const std::string text = "ERR: [" + error + "] - Message: [" + message + "]";
  Warn(call, "ID: [" + placement + "] - " + text);
  Fail(call, text);
}

}  // namespace veloria
