#pragma once

#include "ads/plugin/AdRequestResult.h"
#include "ads/plugin/VelorAdsSettings.h"

namespace veloria {

// One ad network, as the game speaks with it.
class IAdServiceProvider {
 public:
  virtual ~IAdServiceProvider() = default;

  // Returns at once. `onResult` then hears everything that happens with the ad; `onError` that it can't be had from
  // this network. A request whose zone is busy with another one hears nothing.
  virtual void Request(AdItemCategoryType kind, const AdRequestInfo& requestInfo, OnAdResult onResult,
                       OnAdError onError) = 0;
  // Remove a banner or native ad, named by any result of its request.
  virtual void DestroyBannerAd(const AdRequestResult& result) = 0;
  virtual void DestroyNativeAd(const AdRequestResult& result) = 0;
  virtual const AdService& GetService() const = 0;
};

}  // namespace veloria
