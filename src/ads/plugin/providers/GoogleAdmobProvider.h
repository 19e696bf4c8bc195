#pragma once

#include "ads/plugin/providers/AdProvider.h"
#include "ads/sdk/AdmobSdk.h"

namespace veloria {

// The adapter through which the game uses the ad network AdMob. It keeps each advert for as long as it may be visible.
class GoogleAdmobProvider : public AdProvider {
 public:
  GoogleAdmobProvider(VelorAds& ads, AdService service, AdmobSdk& sdk);
  void DestroyBannerAd(const AdRequestResult& result) override { banners_.erase(result.Id); }

 protected:
  bool Serves(AdItemCategoryType kind) const override { return kind != AdItemCategoryType::NativeBanner; }
  bool IsReady() const override { return isInitialized_; }
  void Begin(const CallRef& call) override;
  void CleanUp(const CallRef& call) override;

 private:
  using Film = AdmobSdk::FullScreenAd;
  void BeginBanner(const CallRef& call);
  void OnLoaded(const CallRef& call, std::shared_ptr<Film> ad, const std::optional<std::string>& error);
  void End(const CallRef& call, AdStatus status);
  std::map<std::string, std::shared_ptr<Film>>& FilmsOf(const CallRef& call) {
    return call->kind == AdItemCategoryType::RewardVideo ? rewardedAds_ : interstitialAds_;
  }

  AdmobSdk& sdk_;
  bool isInitialized_ = false;
  std::map<std::string, std::shared_ptr<Film>> rewardedAds_;
  std::map<std::string, std::shared_ptr<Film>> interstitialAds_;
  std::map<std::string, std::shared_ptr<AdmobSdk::BannerView>> banners_;
};

}  // namespace veloria
