#pragma once

#include <functional>

#include "ads/plugin/providers/AdProvider.h"
#include "ads/sdk/AdiverySdk.h"

namespace veloria {

// The adapter through which the game uses the ad network Adivery.
class AdiveryProvider : public AdProvider {
 public:
  AdiveryProvider(VelorAds& ads, AdService service, AdiverySdk& sdk);
  void DestroyBannerAd(const AdRequestResult& result) override {
    if (result.AdiveryBannerAd) result.AdiveryBannerAd->Destroy();
  }
  void DestroyNativeAd(const AdRequestResult& result) override {
    if (result.AdiveryNativeAd) result.AdiveryNativeAd->Destroy();
  }

 protected:
  void Begin(const CallRef& call) override;
  void CleanUp(const CallRef& call) override;

 private:
  void BeginFilm(const CallRef& call);
  // Serves banners and native adverts. `show` is called when the advert is loaded.
  void BeginAd(const CallRef& call, AdiverySdk::Ad& ad, std::function<void()> show);
  // Stops listening to the events of a video advert. Called when the advert is over, or when the ad network has none.
  void RemoveListener(const CallRef& call);

  AdiverySdk& sdk_;
  // The listeners of running requests, by the advert's zone.
  std::map<std::string, std::shared_ptr<AdiverySdk::Listener>> listeners_;
};

}  // namespace veloria
