#pragma once

#include <functional>
#include <string>

#include "ads/sdk/AdRequestInfo.h"

namespace veloria {

enum class VantorAdsCompletion { Completed, Skipped, Unknown };

// Callbacks for the events of the ad network VantorAds. Errors come as a short name and a message.
struct VantorAdsInitializationWrapper {
  std::function<void()> onInitializationComplete;
  std::function<void(const std::string& error, const std::string& message)> onInitializationFailed;
};
struct VantorAdsLoadWrapper {
  std::function<void(const std::string& placement)> onAdLoaded;
  std::function<void(const std::string& placement, const std::string& error, const std::string& message)>
      onAdFailedToLoad;
};
struct VantorAdsShowWrapper {
  std::function<void(const std::string& placement, VantorAdsCompletion)> onShowComplete;
  std::function<void(const std::string& placement, const std::string& error, const std::string& message)> onShowFailure;
  std::function<void(const std::string& placement)> onShowStart;
  std::function<void(const std::string& placement)> onShowClick;
};

// The functions of the ad network VantorAds that the game uses. The network can show only one banner at a time.
class VantorAdsSdk {
 public:
  virtual ~VantorAdsSdk() = default;
  virtual bool IsSupported() = 0;
  virtual bool IsInitialized() = 0;
  virtual void SetDebugMode(bool isOn) = 0;
  virtual void Initialize(const std::string& gameId, bool isTest, VantorAdsInitializationWrapper listener) = 0;
  virtual void Load(const std::string& placement, VantorAdsLoadWrapper listener) = 0;
  virtual void Show(const std::string& placement, VantorAdsShowWrapper listener) = 0;
  virtual void SetBannerPosition(BannerPosition position) = 0;
  virtual void LoadBanner(const std::string& placement, std::function<void()> onLoaded,
                          std::function<void(const std::string& message)> onError) = 0;
  virtual void ShowBanner(const std::string& placement, std::function<void()> onClick) = 0;
  virtual void HideBanner(bool isDestroyed) = 0;
};

}  // namespace veloria
