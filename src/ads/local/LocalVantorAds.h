/*
 * Declares a simulated VantorAds SDK that keeps just the start-up state and a single banner. The
 * banner's position is set on its own, before ShowBanner.
 */
#pragma once

#include <functional>
#include <memory>

#include "ads/sdk/VantorAdsSdk.h"

namespace veloria {

class LocalAdHost;

// Simulates the VantorAds ad network.
class LocalVantorAds : public VantorAdsSdk {
 public:
  explicit LocalVantorAds(LocalAdHost& host) : host_(host) {}

  bool IsSupported() override { return true; }
  bool IsInitialized() override;
  void SetDebugMode(bool isOn) override {}
  void Initialize(const std::string& gameId, bool isTest, VantorAdsInitializationWrapper listener) override;
  void Load(const std::string& placement, VantorAdsLoadWrapper listener) override;
  void Show(const std::string& placement, VantorAdsShowWrapper listener) override;
  // Only stores the value: a banner that is already visible stays where it is until the next
  // ShowBanner.
  void SetBannerPosition(BannerPosition position) override { bannerPosition_ = position; }
  void LoadBanner(const std::string& placement, std::function<void()> onLoaded,
                  std::function<void(const std::string& message)> onError) override;
  void ShowBanner(const std::string& placement, std::function<void()> onClick) override;
  // Hiding and destroying are the same here, so ShowBanner must be called to see a banner again.
  void HideBanner(bool isDestroyed) override { banner_.reset(); }

 private:
  LocalAdHost& host_;
  bool isInitialized_ = false;
  BannerPosition bannerPosition_ = BannerPosition::Top;
  // Holds the visible banner, which disappears when this pointer is released.
  std::shared_ptr<void> banner_;
};

}  // namespace veloria
