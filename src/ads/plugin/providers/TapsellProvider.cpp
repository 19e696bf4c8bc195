/*
 * Serves requests through the Tapsell SDK in two steps: `RequestAd` delivers a response id, and
 * `Show` uses it to display the advert. The request keeps its zone through both steps and ends
 * with the impression or a failure, so the time limit covers loading and showing together. Answers
 * to a request that has ended are dropped by checking `IsRunning`.
 */
#include "ads/plugin/providers/TapsellProvider.h"

namespace veloria {

void TapsellProvider::Begin(const CallRef& call) {
  const auto onSuccess = [this, call](const std::string& responseId) {
    if (IsRunning(call)) Show(call, responseId);
  };
  const auto onFailure = [this, call](const std::string& error) {
    if (!IsRunning(call)) return;
    // The SDK's reason goes to the log only. The game gets a general text, for example
    // "RequestBannerAd Failed".
    Warn(call, "ID: [" + call->Zone() + "] - ERR: [" + error + "]");
    Release(call);
    Fail(call, std::string(OperationOf(call->kind)) + " Failed");
  };
  sdk_.RequestAd(call->kind, call->Zone(), onSuccess, onFailure);
}

void TapsellProvider::Show(const CallRef& call, const std::string& responseId) {
  TapsellSdk::Listener listener;
  listener.onImpression = [this, call, responseId] {
    if (!IsRunning(call)) return;
    Release(call);
    // Must be set before the report, which sends a copy of the result.
    call->result.ResponseId = responseId;
    TellImpression(call);
    // The ids of banners and native adverts are kept, because they are needed to remove the adverts.
    if (call->IsFilm()) call->result.ResponseId.clear();
  };
  listener.onClick = [this, call] {
    if (IsRunning(call)) Tell(call, AdStatus::Clicked);
  };
  listener.onShowFailure = [this, call, responseId](const std::string& error) {
    OnShowFailure(call, responseId, error);
  };
  switch (call->kind) {
    case AdItemCategoryType::RewardVideo:
      listener.onReward = [this, call] { Tell(call, AdStatus::Reward); };
      listener.onClose = [this, call](TapsellSdk::Completion completion) {
        // A completed video is reported by `onReward`, so closing it adds nothing. Any other
        // ending counts as skipped.
        if (completion != TapsellSdk::Completion::Completed) Tell(call, AdStatus::Skipped);
      };
      return sdk_.ShowRewardedAd(responseId, std::move(listener));
    case AdItemCategoryType::Interstitial:
      listener.onClose = [this, call](TapsellSdk::Completion) { Tell(call, AdStatus::Closed); };
      return sdk_.ShowInterstitialAd(responseId, std::move(listener));
    case AdItemCategoryType::Banner:
      return sdk_.ShowBannerAd(responseId, call->info.Position, std::move(listener));
    default:
      return sdk_.ShowNativeAd(responseId, call->info.NativeAdView.value_or(NativeAdView()), std::move(listener));
  }
}

void TapsellProvider::OnShowFailure(const CallRef& call, const std::string& responseId, const std::string& error) {
  if (!IsRunning(call)) return;
  // For a video with the error "x" the log text ends in "Show ERR: [x]", for other adverts in
  // "ERR: [Show Error]". The game gets the error itself in both cases.
  Warn(call, "ID: [" + call->Zone() + "] - " + (call->IsFilm() ? "Show ERR: [" + error : "ERR: [Show Error") + "]");
  Release(call);
  const bool isNative = call->kind == AdItemCategoryType::NativeBanner;
  // Native adverts are named by their zone in the report, the other kinds by the response id.
  Fail(call, error, isNative ? call->Zone() : responseId);
}

}  // namespace veloria
