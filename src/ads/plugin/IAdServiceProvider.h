#pragma once

#include "ads/plugin/AdRequestResult.h"
#include "ads/plugin/VelorAdsSettings.h"

namespace veloria {

// The interface through which the game uses an ad network. Each network has an adapter that implements it.
class IAdServiceProvider {
 public:
  virtual ~IAdServiceProvider() = default;

  // Requests an advert and returns at once. Later calls `onResult` for everything that happens to the advert, or
  // `onError` if there is none. Calls neither if another request for the same place (zone) is still running.
  virtual void Request(AdItemCategoryType kind, const AdRequestInfo& requestInfo, OnAdResult onResult,
                       OnAdError onError) = 0;
  // These two functions remove a banner or a native advert. `result` is any result that was reported for this advert.
  virtual void DestroyBannerAd(const AdRequestResult& result) = 0;
  virtual void DestroyNativeAd(const AdRequestResult& result) = 0;
  virtual const AdService& GetService() const = 0;
};

}  // namespace veloria
