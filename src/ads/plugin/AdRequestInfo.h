#pragma once

#include <optional>
#include <string>
#include <vector>

#include "ads/plugin/AdProviderType.h"
#include "engine/Object.h"

namespace veloria {

// The kinds of adverts. The settings have a table of items for each kind.
enum class AdItemCategoryType { None, RewardVideo, NativeBanner, Banner, Interstitial };

enum class BannerPosition { Top, Bottom, TopLeft, TopRight, BottomLeft, BottomRight };

// The objects of the game that a native advert fills. Each may be missing.
struct NativeAdView {
  Ref<Object> AdvertiserText;
  Ref<Object> CtaButton;
  Ref<Object> TitleText;
  Ref<Object> IconImage;
  Ref<Object> DescriptionText;
  Ref<Object> BannerImage;
  Ref<Object> AdChoicesImage;
};

// Tells which advert is wanted, and from which networks: `{.ItemId = "spin"}`.
struct AdRequestInfo {
  std::string ItemId;
  BannerPosition Position = BannerPosition::Top;  // where the banner appears; ignored for other adverts
  // The objects that a native advert fills; ignored for other adverts.
  std::optional<veloria::NativeAdView> NativeAdView = {};
  // The ad networks that may serve the request. Without a list all of them may.
  std::optional<std::vector<AdProviderType>> ProviderTypes = {};
};

}  // namespace veloria
