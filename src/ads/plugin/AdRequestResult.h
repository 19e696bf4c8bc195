#pragma once

#include <functional>
#include <memory>
#include <string>

#include "ads/plugin/AdRequestInfo.h"
#include "ads/sdk/AdiverySdk.h"

namespace veloria {

enum class AdStatus { None, Impression, Clicked, Reward, Skipped, Closed, Unknown };

// An event in the life of a request for an advert.
struct AdRequestResult {
  veloria::AdProviderType AdProviderType = veloria::AdProviderType::Disabled;
  veloria::AdStatus AdStatus = veloria::AdStatus::None;
  std::string Id;          // the network's own name for the place of the advert, called its zone
  std::string ItemId;      // the item that was requested
  std::string ResponseId;  // the id of the loaded advert, if the network gives one
  // Objects of the Adivery network, kept so that the advert can be removed.
  std::shared_ptr<AdiverySdk::Banner> AdiveryBannerAd;
  std::shared_ptr<AdiverySdk::Native> AdiveryNativeAd;
};

// Tells that one ad network, or all of them, couldn't serve a request for an advert.
struct AdError {
  AdRequestInfo RequestInfo;
  veloria::AdItemCategoryType AdItemCategoryType = veloria::AdItemCategoryType::None;
  veloria::AdProviderType AdProviderType = veloria::AdProviderType::Disabled;
  std::string Id;  // the id of the zone or of the loaded advert; empty if the request failed before it had one
  std::string Error;
};

// Tells that an ad network begins to serve a request, or that its advert is visible.
struct AdEvent {
  std::string Id;
  std::string ItemId;
  veloria::AdProviderType AdProviderType = veloria::AdProviderType::Disabled;
  AdItemCategoryType AdItemCategory = AdItemCategoryType::None;
};

using OnAdResult = std::function<void(const AdRequestResult&)>;
using OnAdError = std::function<void(const AdError&)>;

}  // namespace veloria
