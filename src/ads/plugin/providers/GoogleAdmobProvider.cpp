/*
 * Loads adverts through the AdMob SDK and owns them while they may be visible. Rewarded videos and
 * interstitials share one path: `Begin` loads, `OnLoaded` stores and shows the advert, and `End`
 * deletes it and reports how it ended. Banners go through `BeginBanner` and stay in `banners_`
 * until they are destroyed or replaced. Each map holds one advert for each zone.
 */
#include "ads/plugin/providers/GoogleAdmobProvider.h"

namespace veloria {

GoogleAdmobProvider::GoogleAdmobProvider(VelorAds& ads, AdService service, AdmobSdk& sdk)
    : AdProvider(ads, std::move(service)), sdk_(sdk) {
  sdk_.Initialize([this](const std::vector<AdmobSdk::AdapterState>& adapters) {
    ads_.Log.LogNormal(Name(), "Constructor", "MobileAds Initialized Successfully");
    // Until this is set, `IsReady` is false and `AdProvider::Request` refuses requests. Adapters
    // that aren't ready are only logged and don't hold this back.
    isInitialized_ = true;
    for (const AdmobSdk::AdapterState& adapter : adapters) {
      if (adapter.isReady) {
        ads_.Log.LogNormal(Name(), "Constructor", "Adapter: " + adapter.name + " is initialized.");
      } else {
        ads_.Log.LogWarning(Name(), "Constructor", "Adapter: " + adapter.name + " not ready.");
      }
    }
  });
}

void GoogleAdmobProvider::Begin(const CallRef& call) {
  if (call->kind == AdItemCategoryType::Banner) return BeginBanner(call);
  const auto onLoaded = [this, call](std::shared_ptr<Film> ad, const std::optional<std::string>& error) {
    OnLoaded(call, std::move(ad), error);
  };
  if (call->kind == AdItemCategoryType::RewardVideo) {
    sdk_.LoadRewardedAd(call->Zone(), onLoaded);
  } else {
    sdk_.LoadInterstitialAd(call->Zone(), onLoaded);
  }
}

void GoogleAdmobProvider::OnLoaded(const CallRef& call, std::shared_ptr<Film> ad,
                                   const std::optional<std::string>& error) {
  if (!IsRunning(call)) return;  // ignores an advert that was loaded after the game had stopped waiting for it
  // The request ends with the loading, so the time limit doesn't cover the time in which the
  // advert is visible.
  Release(call);
  // An advert that is missing without an error counts as a failure too, with an empty reason.
  if (error || !ad) return WarnAndFail(call, error.value_or(""));
  // The map keeps the advert alive after this function returns; its callbacks hold the call, not
  // the advert.
  FilmsOf(call)[call->Zone()] = ad;
  call->result.ResponseId = ad->ResponseId();
  ad->onImpression = [this, call] { TellImpression(call); };
  ad->onClicked = [this, call] { Tell(call, AdStatus::Clicked); };
  ad->onFailed = [this, call](const std::string& reason) {
    FilmsOf(call).erase(call->Zone());
    WarnAndFail(call, reason);
  };
  const bool isRewarded = call->kind == AdItemCategoryType::RewardVideo;
  // If the player closes a rewarded video advert before its end, it counts as skipped. After its end this function
  // isn't called any more, because the advert is deleted when the player earns the reward.
  ad->onClosed = [this, call, isRewarded] { End(call, isRewarded ? AdStatus::Skipped : AdStatus::Closed); };
  if (ad->CanShow()) {
    // Interstitials have no reward, so they pass an empty function.
    ad->Show(isRewarded ? [this, call] { End(call, AdStatus::Reward); } : std::function<void()>());
  } else {
    FilmsOf(call).erase(call->Zone());
    WarnAndFail(call, "Ad Not Ready");
  }
}

void GoogleAdmobProvider::End(const CallRef& call, AdStatus status) {
  // Deletes before reporting: the callback may start another request for this zone, and a later
  // erase could remove the new advert.
  FilmsOf(call).erase(call->Zone());
  Tell(call, status);
}

void GoogleAdmobProvider::BeginBanner(const CallRef& call) {
  // Drops the banner of an earlier request, so that a zone never has two.
  banners_.erase(call->Zone());
  const auto banner = sdk_.CreateBannerView(call->Zone(), call->info.Position);
  banners_[call->Zone()] = banner;
  // Captures a plain pointer because `banners_` owns the view. A shared pointer in the view's own
  // callback would keep it alive even after it was erased from the map.
  banner->onLoaded = [this, call, view = banner.get()] {
    Release(call);
    view->Show();
    TellImpression(call);
  };
  banner->onClicked = [this, call] { Tell(call, AdStatus::Clicked); };
  banner->onLoadFailed = [this, call](const std::string& error) {
    Release(call);
    banners_.erase(call->Zone());
    WarnAndFail(call, error);
  };
  banner->Load();
}

void GoogleAdmobProvider::CleanUp(const CallRef& call) {
  if (call->kind == AdItemCategoryType::Banner) {
    // A banner is in its map from the start of loading, so it must be removed here. A film gets
    // there only in `OnLoaded`, which ignores it if it comes after the time limit.
    banners_.erase(call->Zone());
  } else {
    FilmsOf(call).erase(call->Zone());
  }
}

}  // namespace veloria
