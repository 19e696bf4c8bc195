#include "ads/AdsManager.h"

#include "ads/MediationConfig.h"
#include "ads/local/AdFilm.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

using testing::ElementsAre;

class AdsManagerTest : public MainScene {
 protected:
  AdsManagerTest() {
    Application::SetReachable(true);
    Run(1);  // waits until the advert networks are ready
  }

  // Lets a video advert run to its end and closes it, or closes it earlier.
  void Watch(bool toItsEnd) {
    Run(toItsEnd ? 6 : 3);
    for (AdFilm* film : world.All<AdFilm>()) film->Close();
    Run(1);
  }
  void AskForFilm() {
    AdsManager::RequestVideoAd(
        {.ItemId = "spin"}, [this] { heard.push_back("reward"); },
        [this](const std::string& error) { heard.push_back(error); });
  }

  std::vector<std::string> heard;
};

TEST_F(AdsManagerTest, AFilmIsEarnedOrNot) {
  for (const char* fault : {"", "twice"}) {
    Preferences::SetString("local_ads", fault);
    heard.clear();
    AskForFilm();
    EXPECT_TRUE(Ui().loadingPanel->IsShown());
    Watch(true);
    AskForFilm();
    Watch(false);
    EXPECT_THAT(heard, ElementsAre("reward", "Skipped"));
    EXPECT_FALSE(Ui().loadingPanel->IsShown());
  }
}

TEST_F(AdsManagerTest, WhateverGoesWrongTheCallerHearsOneEnd) {
  // The longest time in seconds that it takes to ask all four advert networks for an advert, one after the other.
  constexpr float longest = 4 * 9 + 4;
  for (const char* fault : {"no-fill", "late", "show-error", "never-ready"}) {
    SCOPED_TRACE(fault);
    Preferences::SetString("local_ads", fault);
    int ends = 0, failures = 0;
    AdsManager::RequestInterstitialAd({.ItemId = "end_game"}, [&] { ++ends; });
    AdsManager::RequestNativeAd({.ItemId = "exit"}, [&] { ++failures; }, [&] { ++failures; });
    heard.clear();
    AskForFilm();
    Run(longest);
    EXPECT_EQ(heard.size(), 1u);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(failures, 1);
    EXPECT_FALSE(Ui().loadingPanel->IsShown());
  }
}

TEST_F(AdsManagerTest, TheSecondRequestForARunningFilmFailsAtOnce) {
  AskForFilm();
  AskForFilm();
  EXPECT_EQ(heard.size(), 1u);
  Watch(true);
  EXPECT_EQ(heard.size(), 2u);
  EXPECT_EQ(heard.back(), "reward");
}

TEST_F(AdsManagerTest, WithoutANetworkThereAreNoAdverts) {
  Application::SetReachable(false);
  AskForFilm();
  Run(10);
  EXPECT_EQ(heard.size(), 1u);
  EXPECT_TRUE(world.All<AdFilm>().empty());
}

TEST(MediationConfig, SetsTheNetworksAndTheirOrder) {
  using enum AdProviderType;
  std::vector<AdService> rows = {{.providerType = GoogleAdmob, .priority = 5, .isEnabled = true},
                                 {.providerType = Adivery, .priority = 3, .isEnabled = true},
                                 {.providerType = TapsellMediation}};
  MediationConfig::Apply({{.providerType = TapsellMediation, .priority = 1, .timeout = 7, .isEnabled = true},
                          {.providerType = GoogleAdmob, .priority = 2, .timeout = 4, .isEnabled = true},
                          {.providerType = VantorAds, .priority = 0, .isEnabled = true}},
                         rows);
  ASSERT_EQ(rows.size(), 3u);
  EXPECT_EQ(rows[0].providerType, TapsellMediation);
  EXPECT_EQ(rows[1].providerType, GoogleAdmob);
  EXPECT_TRUE(rows[0].isEnabled && rows[1].isEnabled && !rows[2].isEnabled);
  for (const int timeout :
       {rows[0].rewardAdTimeOut, rows[0].interstitialAdTimeOut, rows[0].bannerAdTimeOut, rows[0].nativeAdTimeOut}) {
    EXPECT_EQ(timeout, 7);
  }
}

}  // namespace
}  // namespace veloria
