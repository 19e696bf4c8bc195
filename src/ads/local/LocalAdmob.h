#pragma once

#include <functional>

#include "ads/sdk/AdmobSdk.h"

namespace veloria {

class LocalAdHost;

// Simulates the AdMob ad network.
class LocalAdmob : public AdmobSdk {
 public:
  // Keeps only a reference, so the host must outlive this object.
  explicit LocalAdmob(LocalAdHost& host) : host_(host) {}

  void Initialize(std::function<void(const std::vector<AdapterState>&)> onDone) override;
  void LoadRewardedAd(const std::string& unitId, OnLoaded onLoaded) override { Load(unitId, std::move(onLoaded)); }
  void LoadInterstitialAd(const std::string& unitId, OnLoaded onLoaded) override { Load(unitId, std::move(onLoaded)); }
  std::shared_ptr<BannerView> CreateBannerView(const std::string& unitId, BannerPosition position) override;

 private:
  void Load(const std::string& unitId, OnLoaded onLoaded);

  LocalAdHost& host_;
};

}  // namespace veloria
