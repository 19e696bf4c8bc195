#pragma once

#include <optional>
#include <string>
#include <vector>

#include "ads/sdk/AdProviderType.h"
#include "engine/Object.h"

namespace veloria {

enum class AdItemCategoryType { None, RewardVideo, NativeBanner, Banner, Interstitial };

enum class BannerPosition { Top, Bottom, TopLeft, TopRight, BottomLeft, BottomRight };

// The game's own text, picture and button objects in which a native advert is shown. Each may be missing.
struct NativeAdView {
  Ref<Object> AdvertiserText;
  Ref<Object> CtaButton;
  Ref<Object> TitleText;
  Ref<Object> IconImage;
  Ref<Object> DescriptionText;
  Ref<Object> BannerImage;
  Ref<Object> AdChoicesImage;
};

// A request for an advert. `ItemId` names the occasion for which the game wants it, such as "spin".
struct AdRequestInfo {
  std::string ItemId;
  // Where on the screen a banner advert appears; ignored for other kinds of adverts.
  BannerPosition Position = BannerPosition::Top;
  // The objects that a native advert fills; ignored for other adverts.
  std::optional<veloria::NativeAdView> NativeAdView = {};
  // The ad networks that may deliver the advert. Without a list all of them may.
  std::optional<std::vector<AdProviderType>> ProviderTypes = {};
};

}  // namespace veloria
