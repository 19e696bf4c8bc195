#include "ads/AdsManager.h"

namespace veloria {

VELORIA_COMPONENT(AdsManager)

namespace {

constexpr const char* notConfigured = "VelorAds Not Configured Yet";

}  // namespace

void AdsManager::RequestVideoAd(const AdRequestInfo& requestInfo, Done onReward, Failed onError) {
  if (onError) onError(notConfigured);
}

void AdsManager::RequestInterstitialAd(const AdRequestInfo& requestInfo, Done onDone) {
  if (onDone) onDone();
}

void AdsManager::RequestNativeAd(const AdRequestInfo& requestInfo, Done onImpression, Done onError) {
  if (onError) onError();
}

}  // namespace veloria
