#pragma once

#include "ads/plugin/providers/AdProvider.h"
#include "ads/sdk/AdiverySdk.h"

namespace veloria {

// Films tell their news to a listener for each request; banners and native ads are objects of their own.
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
  // Banners and native ads: `show` once it is there.
  void BeginAd(const CallRef& call, AdiverySdk::Ad& ad, std::function<void()> show);
  // The film is over, or there is none.
  void RemoveListener(const CallRef& call);

  AdiverySdk& sdk_;
  std::map<std::string, std::shared_ptr<AdiverySdk::Listener>> listeners_;  // by zone
};

}  // namespace veloria
