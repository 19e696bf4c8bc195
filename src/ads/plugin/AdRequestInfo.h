#pragma once

#include <optional>
#include <string>
#include <vector>

#include "ads/plugin/AdProviderType.h"
#include "engine/Object.h"

namespace veloria {

// The kinds of adverts. Each has its own table of items.
enum class AdItemCategoryType { None, RewardVideo, NativeBanner, Banner, Interstitial };

enum class BannerPosition { Top, Bottom, TopLeft, TopRight, BottomLeft, BottomRight };

// The game's own objects that a native ad fills. Each may be missing.
struct NativeAdView {
  Ref<Object> AdvertiserText;
  Ref<Object> CtaButton;
  Ref<Object> TitleText;
  Ref<Object> IconImage;
  Ref<Object> DescriptionText;
  Ref<Object> BannerImage;
  Ref<Object> AdChoicesImage;
};

// Which ad is wanted, and from whom: `{.ItemId = "spin"}`.
struct AdRequestInfo {
  std::string ItemId;
  BannerPosition Position = BannerPosition::Top;           // of a banner
  std::optional<veloria::NativeAdView> NativeAdView = {};  // of a native ad
  // Only these networks may serve it; without a list all may.
  std::optional<std::vector<AdProviderType>> ProviderTypes = {};
};

}  // namespace veloria
