#pragma once

#include "ads/plugin/providers/AdProvider.h"
#include "ads/sdk/VantorAdsSdk.h"

namespace veloria {

// The adapter through which the game uses the ad network VantorAds. It loads a video advert first, and shows it only if
// the game is still waiting for it. The network can show only one banner at a time.
class VantorAdsProvider : public AdProvider {
 public:
  VantorAdsProvider(VelorAds& ads, AdService service, VantorAdsSdk& sdk);
  void DestroyBannerAd(const AdRequestResult& result) override { sdk_.HideBanner(true); }

 protected:
  bool Serves(AdItemCategoryType kind) const override { return kind != AdItemCategoryType::NativeBanner; }
  bool IsReady() const override { return sdk_.IsInitialized(); }
  void Begin(const CallRef& call) override;

 private:
  void BeginBanner(const CallRef& call);
  void Show(const CallRef& call, const std::string& placement);
  void FailWith(const CallRef& call, const std::string& placement, const std::string& error,
                const std::string& message) const;

  VantorAdsSdk& sdk_;
};

}  // namespace veloria
