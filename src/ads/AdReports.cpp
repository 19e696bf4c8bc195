/*
 * Turns each advert event into one call to AppMetrica and one to GameAnalytics. The public methods
 * supply just the action and a short event name; the shared function at the top adds what depends
 * on the advert's kind, so both services get the same network and zone for the same event.
 */
#include "ads/AdReports.h"

#include "services/analytics/AppMetricaManager.h"
#include "services/analytics/GameAnalyticsUtil.h"

namespace veloria {

namespace {

void Report(GameAnalyticsAdAction action, const std::string& what, AdItemCategoryType kind, AdProviderType network,
            const std::string& zone) {
  struct Kind {
    AdItemCategoryType kind;
    const char* name;
    GameAnalyticsAdType type;
  };
  constexpr std::array kinds = {
      Kind{AdItemCategoryType::RewardVideo, "-RewardedVideoAd", GameAnalyticsAdType::RewardedVideo},
      Kind{AdItemCategoryType::Interstitial, "-InterstitialAd", GameAnalyticsAdType::Interstitial},
      Kind{AdItemCategoryType::NativeBanner, "-NativeBannerAd", GameAnalyticsAdType::Banner}};
  const auto found = std::ranges::find(kinds, kind, &Kind::kind);
  // A kind without a row in the table is reported to neither service. For a kind with a row, the
  // name is joined from two parts: a request for a rewarded video becomes
  // "PreReq-RewardedVideoAd".
  if (found == kinds.end()) return;
  AppMetricaManager::ReportAdEvent(what + found->name, NameOf(network), zone);
  GameAnalyticsUtil::NewAdEvent(action, found->type, NameOf(network), zone);
}

}  // namespace

void AdReports::BeforeRequest(const AdEvent& event) {
  Report(GameAnalyticsAdAction::Request, "PreReq", event.AdItemCategory, event.AdProviderType, event.Id);
}

void AdReports::Impression(const AdEvent& event) {
  Report(GameAnalyticsAdAction::Show, "Impression", event.AdItemCategory, event.AdProviderType, event.Id);
}

// The result isn't asked for its kind: whatever is passed here counts as a rewarded video.
void AdReports::Reward(const AdRequestResult& result) {
  Report(GameAnalyticsAdAction::RewardReceived, "Reward", AdItemCategoryType::RewardVideo, result.AdProviderType,
         result.Id);
}

void AdReports::Click(AdItemCategoryType kind, const AdRequestResult& result) {
  Report(GameAnalyticsAdAction::Clicked, "Click", kind, result.AdProviderType, result.Id);
}

}  // namespace veloria
