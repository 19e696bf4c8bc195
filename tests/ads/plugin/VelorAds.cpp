#include "ads/plugin/VelorAds.h"

#include "ads/plugin/ViewUtil.h"
#include "base/Log.h"
#include "tests/Device.h"
#include "tests/ads/plugin/Clock.h"

namespace veloria {
namespace {

using enum AdProviderType;

// Replaces an advert network. It answers each request with an error or with an advert, as the test wants.
struct Network : IAdServiceProvider {
  explicit Network(AdService row) : service(std::move(row)) {}
  void Request(AdItemCategoryType kind, const AdRequestInfo& info, OnAdResult onResult, OnAdError onError) override {
    asked.push_back(service.providerType);
    if (service.providerType == withAd) {
      onResult({.AdProviderType = service.providerType, .AdStatus = AdStatus::Impression, .ItemId = info.ItemId});
    } else {
      for (int i = 0; i < errors; ++i) onError({info, kind, service.providerType, "zone", "no ad"});
    }
  }
  void DestroyBannerAd(const AdRequestResult&) override {}
  void DestroyNativeAd(const AdRequestResult&) override {}
  const AdService& GetService() const override { return service; }

  const AdService service;
  static inline std::vector<AdProviderType> asked;
  // The only advert network that has an advert to show. If this is `Disabled`, none has one.
  static inline AdProviderType withAd = Disabled;
  static inline int errors = 1;
};

class VelorAdsTest : public Device {
 protected:
  VelorAdsTest() {
    Network::asked.clear();
    Network::withAd = Disabled;
    Network::errors = 1;
  }

  VelorAds& With(std::vector<std::pair<AdProviderType, int>> rows, int maxRetry = 3) {
    VelorAdsSettings settings;
    settings.maxRetry = maxRetry;
    for (const auto& [type, priority] : rows) {
      settings.adProviders.push_back({.providerType = type, .priority = priority, .isEnabled = true});
    }
    ads_ = std::make_unique<VelorAds>(
        settings, [](VelorAds&, const AdService& row) { return std::make_unique<Network>(row); },
        Object::Create("clock").Add<Clock>());
    return *ads_;
  }

  // Asks for an advert, and returns all errors that are reported to the caller.
  std::vector<AdError> Ask(VelorAds& ads) {
    std::vector<AdError> errors;
    Network::asked.clear();
    ads.RequestRewardedAd({.ItemId = "spin"}, {}, [&](const AdError& error) { errors.push_back(error); });
    return errors;
  }

  std::unique_ptr<VelorAds> ads_;
};

TEST_F(VelorAdsTest, ARequestGoesFromNetworkToNetworkUntilOneHasAnAd) {
  struct Case {
    std::vector<std::pair<AdProviderType, int>> rows;
    int maxRetry;
    std::vector<AdProviderType> asked;
    std::string error;
  };
  const Case cases[] = {
      {{{Adivery, 3}, {TapsellMediation, 1}, {GoogleAdmob, 2}},
       3,
       {TapsellMediation, GoogleAdmob, Adivery},
       "All Providers Not Available"},
      {{{TapsellMediation, 1}, {GoogleAdmob, 2}, {Adivery, 3}}, 1, {TapsellMediation, GoogleAdmob}, "Max Retry Exceed"},
      {{{TapsellMediation, 1}, {GoogleAdmob, 2}}, 0, {TapsellMediation}, "Max Retry Exceed"},
      // If two advert networks have the same rank, only one of them is asked.
      {{{TapsellMediation, 1}, {GoogleAdmob, 1}, {Adivery, 2}},
       3,
       {TapsellMediation, Adivery},
       "All Providers Not Available"},
      // If an advert network is listed twice, it is still asked only once. The entry "Disabled" doesn't stand for a
      // network.
      {{{Adivery, 1}, {Adivery, 2}, {Disabled, 3}}, 3, {Adivery}, "All Providers Not Available"},
      {{{Disabled, 1}}, 3, {}, "All Providers Not Available"},
  };
  for (const Case& expected : cases) {
    VelorAds& ads = With(expected.rows, expected.maxRetry);
    ads.Configure();
    // Lets the advert networks report each failure once, and then twice, as some real ones do.
    for (const int errors : {1, 2}) {
      Network::errors = errors;
      const std::vector<AdError> heard = Ask(ads);
      EXPECT_EQ(Network::asked, expected.asked);
      ASSERT_EQ(heard.size(), 1u);
      EXPECT_EQ(heard[0].Error, expected.error);
      EXPECT_EQ(heard[0].AdProviderType, expected.asked.empty() ? Disabled : expected.asked.back());
    }
  }
}

TEST_F(VelorAdsTest, AnAdGivesItsItemAllRetriesBack) {
  VelorAds& ads = With({{TapsellMediation, 1}, {GoogleAdmob, 2}}, 1);
  ads.Configure();
  Network::withAd = GoogleAdmob;
  for (int i = 0; i < 2; ++i) {
    EXPECT_TRUE(Ask(ads).empty());
    EXPECT_EQ(Network::asked.size(), 2u);
  }
}

TEST_F(VelorAdsTest, BeforeItIsConfiguredItSaysSo) {
  VelorAds& ads = With({{TapsellMediation, 1}});
  std::vector<AdError> errors;
  ads.RequestNativeAd({.ItemId = "exit"}, {}, [&](const AdError& error) { errors.push_back(error); });
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_EQ(errors[0].Error, "VelorAds Not Configured Yet");
  EXPECT_EQ(errors[0].AdProviderType, Disabled);
  EXPECT_EQ(errors[0].AdItemCategoryType, AdItemCategoryType::NativeBanner);
  EXPECT_TRUE(Network::asked.empty());
  EXPECT_THROW(ads.DestroyBannerAd({.AdProviderType = TapsellMediation}), VelorAdsException);

  ads.Configure();
  ads.Configure();  // configuring the adverts a second time has no effect, except for a warning in the log
  EXPECT_EQ(Ask(ads).size(), 1u);
  EXPECT_EQ(Network::asked.size(), 1u);
  EXPECT_THROW(ads.DestroyNativeAd({.AdProviderType = Adivery}), VelorAdsException);
}

TEST(AdsDebugUtil, TellsAsMuchAsItsLevelAllows) {
  int lines = 0;
  log::SetListener([&](log::Level, std::string_view) { ++lines; });
  const std::pair<LogType, int> cases[] = {
      {LogType::None, 0}, {LogType::Normal, 1}, {LogType::Warning, 2}, {LogType::Error, 3}, {LogType::Exception, 4}};
  for (const auto& [level, expected] : cases) {
    lines = 0;
    const ads::DebugUtil debug(level);
    debug.LogNormal("A", "b", "c");
    debug.LogWarning("A", "b", "c");
    debug.LogError("A", "b", "c");
    EXPECT_STREQ(debug.LogException(VelorAdsException("d"), "A", "b").what(), "d");
    EXPECT_EQ(lines, expected);
  }
  log::SetListener({});
}

TEST(AdsViewUtil, KnowsEnglish) {
  for (const char* text : {"Play now (free) 10.", "OK"}) EXPECT_TRUE(ViewUtil::IsEnglish(text)) << text;
  for (const char* text : {"", "بازی", "Play بازی"}) EXPECT_FALSE(ViewUtil::IsEnglish(text)) << text;
}

}  // namespace
}  // namespace veloria
