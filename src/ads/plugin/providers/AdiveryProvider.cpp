/*
 * Serves requests through the Adivery SDK in two ways. Banners and native adverts are objects with
 * their own callbacks, set up in `BeginAd`, and their request ends once they are shown. Video
 * adverts have no such object: `BeginFilm` registers a listener for the zone, which stays in
 * `listeners_` until the advert is closed, fails or times out.
 */
#include "ads/plugin/providers/AdiveryProvider.h"

#include "ads/plugin/ViewUtil.h"

namespace veloria {

AdiveryProvider::AdiveryProvider(VelorAds& ads, AdService service, AdiverySdk& sdk)
    : AdProvider(ads, std::move(service)), sdk_(sdk) {
  // `service` was moved into the base class above, so the settings must be read through
  // `GetService`.
  sdk_.SetLogging(GetService().isDebugging);
  sdk_.Configure(GetService().serviceAppAndroidKey);
}

void AdiveryProvider::Begin(const CallRef& call) {
  if (call->IsFilm()) return BeginFilm(call);
  if (call->kind == AdItemCategoryType::Banner) {
    const BannerPosition position = call->info.Position;
    const bool isAtBottom = position == BannerPosition::Bottom || position == BannerPosition::BottomLeft ||
                            position == BannerPosition::BottomRight;
    // The advert is stored in the call's result, so every report carries it and the game can hand
    // it back to `DestroyBannerAd`. This also keeps the plain pointer in the function below valid.
    // Positions other than the three at the bottom pass true.
    const auto banner = call->result.AdiveryBannerAd = sdk_.CreateBanner(call->Zone(), !isAtBottom);
    return BeginAd(call, *banner, [banner = banner.get()] { banner->Show(); });
  }
  const auto native = call->result.AdiveryNativeAd = sdk_.CreateNative(call->Zone());
  BeginAd(call, *native, [this, call, native = native.get()] {
    if (call->info.NativeAdView) ViewUtil::Fill(*call->info.NativeAdView, *native, ads_.Settings);
  });
}

void AdiveryProvider::BeginAd(const CallRef& call, AdiverySdk::Ad& ad, std::function<void()> show) {
  // The callbacks are set before `Load`, so that no answer is missed. `Release` runs first in
  // them, so the zone is free again when the game hears of the result.
  ad.onShown = [this, call, show] {
    Release(call);
    show();
    TellImpression(call);
  };
  ad.onClicked = [this, call] { Tell(call, AdStatus::Clicked); };
  ad.onError = [this, call](const std::string& reason) {
    Release(call);
    WarnAndFail(call, reason);
  };
  ad.Load();
}

void AdiveryProvider::BeginFilm(const CallRef& call) {
  const auto listener = std::make_shared<AdiverySdk::Listener>();
  listeners_[call->Zone()] = listener;
  // The Adivery network reports the events of all its video adverts to every listener. So this ignores events of other
  // requests' adverts.
  const auto mine = [call](auto act) {
    // Passes on whatever else the event tells, such as `wasWatched` or the reason of an error, so
    // one filter fits all events.
    return [call, act](const std::string& placement, auto... told) {
      if (placement == call->Zone()) act(told...);
    };
  };
  const auto onShown = mine([this, call] {
    call->timeOut.Stop();  // the advert was shown in time, so the time limit ends
    // The id belongs to the impression report alone. `Tell` sends a copy, so clearing it
    // afterwards doesn't change that report. The zone stays busy until the advert is closed or
    // fails.
    call->result.ResponseId = call->Zone();
    TellImpression(call);
    call->result.ResponseId.clear();
  });
  const auto onClicked = mine([this, call] { Tell(call, AdStatus::Clicked); });
  const auto end = [this, call](AdStatus status) {
    // Comes before the report, so that its callback can request the next video for this zone.
    RemoveListener(call);
    Tell(call, status);
  };
  // Shows the advert at the first load event only: `exchange` gives false once and true from then
  // on. The flag is shared because copies of this function must see the same value.
  const auto onLoaded = mine([this, call, isShown = std::make_shared<bool>()] {
    if (!std::exchange(*isShown, true)) sdk_.Show(call->Zone());
  });
  const bool isRewarded = call->kind == AdItemCategoryType::RewardVideo;
  if (isRewarded) {
    listener->onRewardedShown = onShown;
    listener->onRewardedClicked = onClicked;
    listener->onRewardedClosed =
        mine([end](bool wasWatched) { end(wasWatched ? AdStatus::Reward : AdStatus::Skipped); });
  } else {
    listener->onInterstitialShown = onShown;
    listener->onInterstitialClicked = onClicked;
    listener->onInterstitialClosed = mine([end] { end(AdStatus::Closed); });
  }
  listener->onError = mine([this, call](const std::string& reason) {
    RemoveListener(call);
    WarnAndFail(call, reason);
  });
  // Must come before the advert is shown or prepared, or its events could be missed.
  sdk_.AddListener(listener);
  // An advert that is loaded already is shown at once. `onLoaded` isn't attached then, so a later
  // load event can't show it again.
  if (sdk_.IsLoaded(call->Zone())) return sdk_.Show(call->Zone());
  if (isRewarded) {
    listener->onRewardedLoaded = onLoaded;
    sdk_.PrepareRewardedAd(call->Zone());
  } else {
    listener->onInterstitialLoaded = onLoaded;
    sdk_.PrepareInterstitialAd(call->Zone());
  }
}

void AdiveryProvider::RemoveListener(const CallRef& call) {
  Release(call);
  // If the zone has no listener, `extract` gives an empty handle and nothing is removed, so a
  // repeated call does no harm to the list.
  if (const auto found = listeners_.extract(call->Zone())) sdk_.RemoveListener(found.mapped());
}

void AdiveryProvider::CleanUp(const CallRef& call) {
  if (call->IsFilm()) {
    RemoveListener(call);
  } else if (call->result.AdiveryBannerAd) {
    call->result.AdiveryBannerAd->Destroy();
  } else {
    // `Begin` stores a banner or a native advert for each request that isn't a video, so without a
    // banner it must be this one.
    call->result.AdiveryNativeAd->Destroy();
  }
}

}  // namespace veloria
