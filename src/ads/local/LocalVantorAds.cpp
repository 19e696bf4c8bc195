/*
 * Simulates the VantorAds SDK, whose listeners get the placement back with each advert event.
 * Every request goes to the host, and its answers are translated into the SDK's calls and
 * completion values. Films are loaded and shown by placement alone, so no advert object is kept,
 * while the one visible banner lives in banner_.
 */
#include "ads/local/LocalVantorAds.h"

#include "ads/local/LocalAdHost.h"

namespace veloria {

namespace {

constexpr AdProviderType vantorAds = AdProviderType::VantorAds;

}  // namespace

bool LocalVantorAds::IsInitialized() {
  // The fault is checked at each call, so a network set to NeverReady stays uninitialized even
  // after Initialize has completed.
  return isInitialized_ && LocalAdHost::FaultOf(vantorAds) != LocalAdHost::Fault::NeverReady;
}

void LocalVantorAds::Initialize(const std::string&, bool, VantorAdsInitializationWrapper listener) {
  host_.Load(vantorAds, "", [this, listener](const std::string&) {
    // Set before the listener is told, so that a listener that asks IsInitialized at once sees the
    // new state. An error from the host is ignored.
    isInitialized_ = true;
    listener.onInitializationComplete();
  });
}

void LocalVantorAds::Load(const std::string& placement, VantorAdsLoadWrapper listener) {
  host_.Load(vantorAds, placement, [placement, listener](const std::string& error) {
    error.empty() ? listener.onAdLoaded(placement) : listener.onAdFailedToLoad(placement, "NO_FILL", error);
  });
}

void LocalVantorAds::Show(const std::string& placement, VantorAdsShowWrapper listener) {
  // There is no separate reward event here, which is why onWatched stays empty below. The listener
  // learns from Completed or Skipped whether the film was watched.
  const auto onClosed = [placement, listener](bool wasWatched) {
    listener.onShowComplete(placement, wasWatched ? VantorAdsCompletion::Completed : VantorAdsCompletion::Skipped);
  };
  host_.Play(
      vantorAds, placement,
      {.onShown = [placement, listener] { listener.onShowStart(placement); },
       .onClicked = [placement, listener] { listener.onShowClick(placement); },
       .onWatched = {},
       .onClosed = onClosed,
       .onFailed = [placement, listener](
                       const std::string& error) { listener.onShowFailure(placement, "INTERNAL_ERROR", error); }});
}

void LocalVantorAds::LoadBanner(const std::string& placement, std::function<void()> onLoaded,
                                std::function<void(const std::string& message)> onError) {
  host_.Load(vantorAds, placement,
             [onLoaded, onError](const std::string& error) { error.empty() ? onLoaded() : onError(error); });
}

void LocalVantorAds::ShowBanner(const std::string& placement, std::function<void()> onClick) {
  // Assigning releases the strip of an earlier banner.
  banner_ =
      host_.ShowBanner(bannerPosition_, [this, placement, onClick] { host_.Tell(vantorAds, placement, onClick); });
}

}  // namespace veloria
