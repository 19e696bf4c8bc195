/*
 * Simulates Tapsell, where a request yields a response id and the game later shows or destroys the
 * advert by that id. RequestAd files the zone in ads_ under the id, and the show functions look it
 * up there to tell the host whose events they are.
 */
#include "ads/local/LocalTapsell.h"

#include "ads/local/LocalNative.h"
#include "ads/plugin/ViewUtil.h"

namespace veloria {

namespace {

constexpr AdProviderType tapsell = AdProviderType::TapsellMediation;

}  // namespace

void LocalTapsell::Tell(const std::string& zone, std::function<void()> notification) {
  // A listener may leave callbacks empty, and those are dropped here.
  if (notification) host_.Tell(tapsell, zone, std::move(notification));
}

void LocalTapsell::RequestAd(AdItemCategoryType, const std::string& zone, OnSuccess onSuccess, OnFailure onFailure) {
  // The first id is "response-1". A failed request uses up its number too, but leaves no entry in
  // ads_.
  const std::string responseId = "response-" + std::to_string(++lastId_);
  host_.Load(tapsell, zone, [this, zone, responseId, onSuccess, onFailure](const std::string& error) {
    if (!error.empty()) return onFailure(error);
    ads_[responseId].zone = zone;
    onSuccess(responseId);
  });
}

void LocalTapsell::ShowFilm(const std::string& responseId, const Listener& listener) {
  // Copied because the next line destroys the entry. A film's id is therefore good for one
  // showing.
  const std::string zone = ads_[responseId].zone;
  ads_.erase(responseId);
  host_.Play(tapsell, zone,
             {.onShown = listener.onImpression,
              .onClicked = listener.onClick,
              .onWatched = listener.onReward,
              .onClosed = [onClose = listener.onClose](
                              bool wasWatched) { onClose(wasWatched ? Completion::Completed : Completion::Skipped); },
              .onFailed = listener.onShowFailure});
}

void LocalTapsell::ShowBannerAd(const std::string& responseId, BannerPosition position, Listener listener) {
  Ad& ad = ads_[responseId];
  ad.seen = host_.ShowBanner(position, [this, zone = ad.zone, onClick = listener.onClick] { Tell(zone, onClick); });
  Tell(ad.zone, listener.onImpression);
}

void LocalTapsell::ShowNativeAd(const std::string& responseId, const NativeAdView& view, Listener listener) {
  Ad& ad = ads_[responseId];
  const auto native = std::make_shared<LocalNative>(host_, tapsell, ad.zone);
  native->onClicked = listener.onClick;
  ViewUtil::Fill(view, *native, {});
  // Keeps the native advert alive until DestroyNativeAd erases the entry.
  ad.seen = native;
  Tell(ad.zone, listener.onImpression);
}

}  // namespace veloria
