#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "ads/sdk/AdRequestInfo.h"

namespace veloria {

// The functions of the ad network AdMob that the game uses. Each advert is an object; when the game releases it, the
// advert disappears and its callbacks are no longer called.
class AdmobSdk {
 public:
  struct AdapterState {
    std::string name;
    bool isReady = false;
  };

  // A video advert that has been loaded.
  class FullScreenAd {
   public:
    virtual ~FullScreenAd() = default;
    std::function<void()> onImpression;
    std::function<void()> onClicked;
    std::function<void()> onClosed;
    std::function<void(const std::string& error)> onFailed;
    virtual bool CanShow() const = 0;
    // Shows the video advert. `onReward` is called when the player has earned a reward; only some video adverts give
    // one.
    virtual void Show(std::function<void()> onReward) = 0;
    virtual std::string ResponseId() const = 0;
  };
  class BannerView {
   public:
    virtual ~BannerView() = default;
    std::function<void()> onLoaded;
    std::function<void()> onClicked;
    std::function<void(const std::string& error)> onLoadFailed;
    virtual void Load() = 0;
    virtual void Show() = 0;
  };
  // Called with the loaded advert or with an error. If both are missing, the ad network has no advert now.
  using OnLoaded = std::function<void(std::shared_ptr<FullScreenAd> ad, const std::optional<std::string>& error)>;

  virtual ~AdmobSdk() = default;
  virtual void Initialize(std::function<void(const std::vector<AdapterState>&)> onDone) = 0;
  virtual void LoadRewardedAd(const std::string& unitId, OnLoaded onLoaded) = 0;
  virtual void LoadInterstitialAd(const std::string& unitId, OnLoaded onLoaded) = 0;
  virtual std::shared_ptr<BannerView> CreateBannerView(const std::string& unitId, BannerPosition position) = 0;
};

}  // namespace veloria
