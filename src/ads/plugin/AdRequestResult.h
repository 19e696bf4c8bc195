#pragma once

#include <functional>
#include <memory>
#include <string>

#include "ads/sdk/AdRequestInfo.h"
#include "ads/sdk/AdiverySdk.h"

namespace veloria {

enum class AdStatus { None, Impression, Clicked, Reward, Skipped, Closed, Unknown };

// Tells the game what has happened to an advert that it requested, such as that it was shown, tapped or closed.
struct AdRequestResult {
  veloria::AdProviderType AdProviderType = veloria::AdProviderType::Disabled;
  veloria::AdStatus AdStatus = veloria::AdStatus::None;
  std::string Id;          // the ad network's own name for the place of the advert, called its zone
  std::string ItemId;      // the occasion for which the game wanted the advert, such as "spin"
  std::string ResponseId;  // the id of the loaded advert, if the network gives one
  // The banner or native advert as an object of the Adivery network, which is needed to remove it later.
  std::shared_ptr<AdiverySdk::Banner> AdiveryBannerAd;
  std::shared_ptr<AdiverySdk::Native> AdiveryNativeAd;
};

// Tells that one ad network, or all of them, couldn't load or show an advert, and why.
struct AdError {
  AdRequestInfo RequestInfo;
  veloria::AdItemCategoryType AdItemCategoryType = veloria::AdItemCategoryType::None;
  veloria::AdProviderType AdProviderType = veloria::AdProviderType::Disabled;
  // The ad network's id of the advert or of its place; empty if the request failed before there was one.
  std::string Id;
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
