#include "ads/sdk/AdProviderType.h"

#include <gmock/gmock.h>

namespace veloria {
namespace {

TEST(AdsUtil, ReadsTheNetworksOfAConfiguredText) {
  using enum AdProviderType;
  const std::vector<std::pair<std::string, std::vector<AdProviderType>>> cases = {
      {"", {}},
      {"Adivery", {Adivery}},
      {"GoogleAdmob-Foo-Disabled", {GoogleAdmob, Disabled}},
      {"--googleadmob-VantorAds-", {VantorAds}},
      {"4-5-1", {TapsellMediation, Adivery}},
  };
  for (const auto& [text, providers] : cases) EXPECT_EQ(AdsUtil::GetAdsProviderList(text), providers) << text;
}

}  // namespace
}  // namespace veloria
