#pragma once

#include "ads/plugin/AdRequestResult.h"
#include "ads/plugin/VelorAdsSettings.h"

namespace veloria {

// An ad network, as the game sees it.
class IAdServiceProvider {
 public:
  virtual ~IAdServiceProvider() = default;

  // Requests an advert and returns at once. `onResult` is then told everything that happens with the advert, and
  // `onError` that the network has none. If another request is using the same zone, neither is called.
  virtual void Request(AdItemCategoryType kind, const AdRequestInfo& requestInfo, OnAdResult onResult,
                       OnAdError onError) = 0;
  // These two functions remove a banner or a native advert. Any result of the advert's request identifies it.
  virtual void DestroyBannerAd(const AdRequestResult& result) = 0;
  virtual void DestroyNativeAd(const AdRequestResult& result) = 0;
  virtual const AdService& GetService() const = 0;
};

}  // namespace veloria
