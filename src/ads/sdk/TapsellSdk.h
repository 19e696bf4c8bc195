#pragma once

#include <functional>
#include <string>

#include "ads/sdk/AdRequestInfo.h"

namespace veloria {

// The functions of the ad network Tapsell that the game uses. Loading an advert gives a response id, by which the
// advert is shown later.
class TapsellSdk {
 public:
  enum class Completion { Completed, Skipped, Unknown };
  struct Listener {
    std::function<void()> onImpression;
    std::function<void()> onClick;
    std::function<void(Completion)> onClose;  // called when the advert is closed; only for video adverts
    std::function<void(const std::string& error)> onShowFailure;
    // Called when the player has earned the reward; only for video adverts with a reward.
    std::function<void()> onReward;
  };
  using OnSuccess = std::function<void(const std::string& responseId)>;
  using OnFailure = std::function<void(const std::string& error)>;

  virtual ~TapsellSdk() = default;
  virtual void RequestAd(AdItemCategoryType kind, const std::string& zone, OnSuccess onSuccess,
                         OnFailure onFailure) = 0;
  virtual void ShowRewardedAd(const std::string& responseId, Listener listener) = 0;
  virtual void ShowInterstitialAd(const std::string& responseId, Listener listener) = 0;
  virtual void ShowBannerAd(const std::string& responseId, BannerPosition position, Listener listener) = 0;
  // Shows a native advert in the objects of `view`. The network itself listens for taps on the advert's button.
  virtual void ShowNativeAd(const std::string& responseId, const NativeAdView& view, Listener listener) = 0;
  virtual void DestroyBannerAd(const std::string& responseId) = 0;
  virtual void DestroyNativeAd(const std::string& responseId) = 0;
};

}  // namespace veloria
