#pragma once

#include "ads/plugin/providers/AdProvider.h"
#include "ads/sdk/TapsellSdk.h"

namespace veloria {

// The adapter through which the game uses the ad network Tapsell. It loads an advert first, and shows it only if the
// game is still waiting for it.
class TapsellProvider : public AdProvider {
 public:
  TapsellProvider(VelorAds& ads, AdService service, TapsellSdk& sdk) : AdProvider(ads, std::move(service)), sdk_(sdk) {}

  void DestroyBannerAd(const AdRequestResult& result) override { sdk_.DestroyBannerAd(result.ResponseId); }
  void DestroyNativeAd(const AdRequestResult& result) override { sdk_.DestroyNativeAd(result.ResponseId); }

 protected:
  void Begin(const CallRef& call) override;

 private:
  void Show(const CallRef& call, const std::string& responseId);
  void OnShowFailure(const CallRef& call, const std::string& responseId, const std::string& error);

  TapsellSdk& sdk_;
};

}  // namespace veloria
