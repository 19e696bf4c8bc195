#pragma once

#include <functional>
#include <memory>
#include <string>

#include "ads/plugin/AdRequestInfo.h"
#include "ads/sdk/AdiverySdk.h"

namespace veloria {

enum class AdStatus { None, Impression, Clicked, Reward, Skipped, Closed, Unknown };

// One piece of news about a request that is being served.
struct AdRequestResult {
  veloria::AdProviderType AdProviderType = veloria::AdProviderType::Disabled;
  veloria::AdStatus AdStatus = veloria::AdStatus::None;
  std::string Id;          // the network's own name of the place, its zone
  std::string ItemId;      // of the request
  std::string ResponseId;  // of the loaded ad, where the network gives one
  // What Adivery has made, so that it can be removed again.
  std::shared_ptr<AdiverySdk::Banner> AdiveryBannerAd;
  std::shared_ptr<AdiverySdk::Native> AdiveryNativeAd;
};

// One network couldn't serve a request, or all of them.
struct AdError {
  AdRequestInfo RequestInfo;
  veloria::AdItemCategoryType AdItemCategoryType = veloria::AdItemCategoryType::None;
  veloria::AdProviderType AdProviderType = veloria::AdProviderType::Disabled;
  std::string Id;  // the zone or the loaded ad, when it came so far
  std::string Error;
};

// A request that a network begins with, or its ad that is seen.
struct AdEvent {
  std::string Id;
  std::string ItemId;
  veloria::AdProviderType AdProviderType = veloria::AdProviderType::Disabled;
  AdItemCategoryType AdItemCategory = AdItemCategoryType::None;
};

using OnAdResult = std::function<void(const AdRequestResult&)>;
using OnAdError = std::function<void(const AdError&)>;

}  // namespace veloria
