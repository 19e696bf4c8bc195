#include "ads/GameAds.h"
#include "ads/SpecialOfferAds.h"
#include "ads/VideoAdHelper.h"
#include "ads/local/LocalAdHost.h"
#include "base/FindBy.h"
#include "engine/draw/Text.h"
#include "games/maps/MapCatalogue.h"
#include "models/offline/GameResultData.h"
#include "player/economy/Economy.h"
#include "player/economy/VipManager.h"
#include "services/settings/Configuration.h"
#include "services/settings/GameSettings.h"
#include "tests/MainScene.h"
#include "ui/WindowTurn.h"
#include "ui/language/LanguageManager.h"
#include "ui/menu/MenuSigns.h"
#include "ui/popups/PopupManager.h"

namespace veloria {
namespace {

using models::GameOutcome;

// Tests of the rewards that players get for watching adverts. An advert counts as watched at once, unless a test says
// otherwise.
class Offers : public MainScene {
 protected:
  Offers() {
    Application::SetReachable(true);
    Run(4);  // lets some time pass, until the window that the shop opens by itself is gone
    Preferences::SetString("local_ads", "instant");
    Economy::SetLevel(6);
  }

  void After(bool isOnline, GameOutcome outcome, const std::string& map) {
    VideoAdHelper::instance->CheckCanShowRefundAdOrDoubleXpAd(
        isOnline, {.room = {.roomName = map}, .outcome = outcome, .exp = 100, .fee = paid});
    Run(0.1);
  }
  int paid = 30;  // the fee that the player has paid for the online game
  static OnlineGameModeInfo& OnlineMap() { return *MapCatalogue::onlineGameModeInfo.at(0); }
  static OfflineGameModeInfo& OfflineMap() { return *MapCatalogue::offlineGameModeInfo.at(0); }
  static bool IsAsked() { return PopupManager::instance->popUp->IsShown(); }
  static bool IsRefundOffered() { return PopupManager::instance->mapRefundPopupObj->IsShown(); }
  static void Answer(bool isYes) { PopupManager::instance->OnSubmit(isYes); }
};

TEST_F(Offers, TheWheelsPrizeIsDoubledForAFilmThatWasWatched) {
  std::vector<int> paid;
  VideoAdHelper& offers = *VideoAdHelper::instance;
  offers.SaveGift.Add([&](GiftType, int amount) { paid.push_back(amount); });
  offers.ShowPopupAds(50, GiftType::SmallGold, false);
  EXPECT_TRUE(paid.empty());
  offers.OnClickYesBtn();
  Run(2);
  offers.ShowPopupAds(50, GiftType::SmallGold, false);
  offers.OnClickNoBtn();
  Preferences::SetString("local_ads", "no-fill");
  offers.ShowPopupAds(50, GiftType::SmallGold, false);
  offers.OnClickYesBtn();
  Run(5);
  offers.ShowPopupAds(50, GiftType::SmallGold, true);
  EXPECT_THAT(paid, testing::ElementsAre(100, 50, 50, 50));
  // Pays out a prize that was kept for later; there is none, because the player has already got all prizes.
  offers.PassOnKeptGift();
  EXPECT_EQ(paid.size(), 4u);
  // If the player opens another page instead of answering the offer to double a prize, they get the simple prize when
  // they are back in the main menu.
  offers.ShowPopupAds(70, GiftType::SmallGold, false);
  Ui().OpenPanel(Ui().gameMode);
  Run(1);
  EXPECT_EQ(paid.size(), 4u);
  Ui().GoToMainMenu();
  Run(1);
  ASSERT_EQ(paid.size(), 5u);
  EXPECT_EQ(paid.back(), 70);
}

TEST_F(Offers, AKilledGameKeepsTheWheelsPrize) {
  VideoAdHelper& offers = *VideoAdHelper::instance;
  offers.SaveGift.RemoveAll();  // pretends that the wheel of fortune, which pays out this prize, doesn't exist yet
  offers.ShowPopupAds(50, GiftType::Ticket, false);
  // Closes the offer to double the prize without an answer, as if the game had been killed.
  offers.popupAds->SetActive(false);
  int paid = 0;
  offers.PassOnKeptGift();  // the prize isn't paid out yet but kept, since the wheel of fortune is missing
  offers.SaveGift.Add([&](GiftType type, int amount) { paid += type == GiftType::Ticket ? amount : 0; });
  offers.PassOnKeptGift();
  offers.PassOnKeptGift();
  EXPECT_EQ(paid, 50);
}

TEST_F(Offers, ALostFeeComesBackAfterItsFilms) {
  OnlineGameModeInfo& map = OnlineMap();
  map.adCount = 2;
  // The fee for a game on this map now. The player has paid a different fee for the game that they lost.
  map.pay = 1000;
  for (const bool isCoinFee : {true, false}) {
    map.coinFee = isCoinFee;
    Economy::SetCoin(100);
    Economy::SetTicket(100);
    std::optional<WindowTurn> call(std::in_place, WindowTurn::Rank::Call);
    After(true, GameOutcome::Lost, map.id);
    EXPECT_FALSE(IsRefundOffered()) << "the player answers a friend who calls first";
    call.reset();
    Run(0.1);
    const Text& counter = *PopupManager::instance->mapRefundAdCounterText;
    EXPECT_EQ(counter.text, "0 / 2");
    Preferences::SetString("local_ads", "no-fill");
    Answer(true);
    Run(5);
    EXPECT_EQ(counter.text, "0 / 2");
    Preferences::SetString("local_ads", "instant");
    Answer(true);
    Run(2);
    EXPECT_EQ(counter.text, "1 / 2");
    EXPECT_TRUE(IsRefundOffered());
    EXPECT_EQ(Economy::Coin() + Economy::Ticket(), 200);
    Answer(true);
    Run(2);
    EXPECT_FALSE(PopupManager::instance->mapRefundPopupObj->IsActive());
    EXPECT_EQ(Economy::Coin(), isCoinFee ? 130 : 100);
    EXPECT_EQ(Economy::Ticket(), isCoinFee ? 100 : 130);
    Run(4);  // the menu counts the fee before it offers something else
  }
}

TEST_F(Offers, ANoticeOverALostFeeLeavesItsKeysAlive) {
  OnlineMap().adCount = 1;
  After(true, GameOutcome::Lost, OnlineMap().id);
  PopupManager::Ask({.fa = "یک", .en = "one"}, [] {}, PopupManager::type::Msg);
  Answer(true);
  EXPECT_TRUE(IsRefundOffered() && !IsAsked());
  Answer(false);
  EXPECT_FALSE(IsRefundOffered());
}

TEST_F(Offers, OnlySomeGamesBringAnOffer) {
  enum Offer { None, Refund, Experience };
  struct Case {
    const char* what;
    std::function<void()> set;
    bool isOnline;
    GameOutcome outcome;
    Offer offer;
  };
  OnlineGameModeInfo& online = OnlineMap();
  OfflineGameModeInfo& offline = OfflineMap();
  const Case cases[] = {
      {"lost", [] {}, true, GameOutcome::Lost, Refund},
      {"lost at home", [] {}, false, GameOutcome::Lost, Refund},
      {"won", [] {}, true, GameOutcome::Won, Experience},
      {"draw", [] {}, true, GameOutcome::Draw, Experience},
      {"lost, unpaid", [&] { paid = 0; }, true, GameOutcome::Lost, Experience},
      {"lost, with five fees left", [&] { paid = 10; }, true, GameOutcome::Lost, Experience},
      {"lost at home, with five fees left", [&] { offline.pay = 100; }, false, GameOutcome::Lost, None},
      {"lost without a refund", [&] { online.adCount = offline.adCount = 0; }, true, GameOutcome::Lost, Experience},
      {"the same at home", [&] { online.adCount = offline.adCount = 0; }, false, GameOutcome::Lost, None},
      {"no multiplier", [&] { online.xpRewardMultiplier = 1; }, true, GameOutcome::Won, None},
      {"tournament", [&] { online.tournament = true; }, true, GameOutcome::Lost, None},
      {"private, won", [&] { online.isPrivate = true; }, true, GameOutcome::Won, None},
      {"private, lost", [&] { online.isPrivate = true; }, true, GameOutcome::Lost, Refund},
      {"newcomer", [] { Economy::SetLevel(5); }, true, GameOutcome::Lost, None},
      {"too little of a high level", [] { Economy::SetLevel(40); }, true, GameOutcome::Won, None},
  };
  for (const Case& expected : cases) {
    SCOPED_TRACE(expected.what);
    Economy::SetLevel(6);
    paid = 30;
    offline.pay = 300;
    Economy::SetTicket(50);
    Economy::SetCoin(500);
    online.tournament = online.isPrivate = false;
    online.mapType = MapType::Hokm;
    online.adCount = offline.adCount = 1;
    online.xpRewardMultiplier = offline.xpRewardMultiplier = 2;
    online.loseXpRewardMultiplier = 1.5f;
    expected.set();
    After(expected.isOnline, expected.outcome, expected.isOnline ? online.id : offline.id);
    EXPECT_EQ(IsRefundOffered(), expected.offer == Refund);
    EXPECT_EQ(IsAsked(), expected.offer == Experience);
    PopupManager::instance->CloseMapRefundPopup();
    PopupManager::instance->ClosePopup();
    Run(0.5);
  }
}

TEST_F(Offers, ExperienceIsMultiplied) {
  // At level 30 a player needs so much experience for the next level that a single game isn't enough.
  Economy::SetLevel(30);
  for (const bool isOnline : {true, false}) {
    OnlineMap().xpRewardMultiplier = OfflineMap().xpRewardMultiplier = 2.4f;
    OnlineMap().tournament = OnlineMap().isPrivate = false;
    OnlineMap().mapType = MapType::Hokm;
    const int before = Preferences::GetInt("currentexp");
    After(isOnline, GameOutcome::Won, isOnline ? OnlineMap().id : OfflineMap().id);
    Answer(true);
    Run(4);
    EXPECT_EQ(Preferences::GetInt("currentexp") - before, isOnline ? 140 : 240);
  }
}

TEST_F(Offers, OfThreeGamesOneMayBeginWithLuckAndTwoWithAFilm) {
  struct Case {
    int level, starts;
    bool hasCard, isAsked;
  };
  const Case cases[] = {{21, 0, false, true},  {21, 1, false, false}, {21, 2, false, false},
                        {20, 0, false, false}, {21, 3, true, false},  {21, 3, false, true}};
  for (const Case& expected : cases) {
    Economy::SetLevel(expected.level);
    Preferences::SetInt("show_ads_lucky_counter", expected.starts);
    int begun = 0;
    std::optional<bool> isLucky;
    GameAds::instance->BeforeGame(expected.hasCard, [&](std::optional<bool> luck) {
      ++begun;
      isLucky = luck;
    });
    Run(2);
    EXPECT_EQ(begun, expected.isAsked ? 0 : 1);
    EXPECT_EQ(VideoAdHelper::instance->popUpAdsOfflineGameStartRewardedVideo->IsActive(), expected.isAsked);
    if (!expected.isAsked) continue;
    Answer(true);
    Run(2);
    EXPECT_EQ(begun, 1);
    EXPECT_EQ(isLucky, true);
  }
}

TEST_F(Offers, AdvertsTellOfWhatIsOpenButNotInView) {
  LocalAdHost& host = *LocalAdHost::instance;
  const auto isAdvertised = [&](const std::string& page) {
    bool isFound = false;
    for (std::size_t i = 0; i < AdCampaign::All().size(); ++i) isFound |= host.NextCampaign().page == page;
    return isFound;
  };
  Economy::SetLevel(1);
  EXPECT_FALSE(isAdvertised("clanPanel"));
  EXPECT_TRUE(isAdvertised("friendsPage"));
  host.Open(*FindBy(AdCampaign::All(), &AdCampaign::page, "friendsPage"));
  EXPECT_FALSE(isAdvertised("friendsPage"));
  Economy::SetLevel(20);
  EXPECT_TRUE(isAdvertised("clanPanel"));
  const Challenge& challenge = Configuration::EventData().at(0);
  for (const auto& [time, isOpen] : {std::pair{challenge.start_date, true}, {challenge.end_date, false}}) {
    Configuration::SetServerTime(DateTime::FromUnixSeconds(time).Plus(60));
    EXPECT_EQ(isAdvertised("challenge"), isOpen) << "after its end its page shows the winners";
  }
}

TEST_F(Offers, NoWindowStaysOverThePlaceToWhichItsAdvertLeads) {
  for (const char* name : {"exitPanel", "specialOffer"}) {
    Object& window = Ui().GetObject().Get(name);
    Ui().OpenPopup(window);
    LocalAdHost::instance->Open(*FindBy(AdCampaign::All(), &AdCampaign::page, "challenge"));
    EXPECT_FALSE(window.IsActive()) << name;
  }
}

TEST_F(Offers, AfterAChangeOfLanguageAnAdvertWaitsForTheNextOne) {
  VideoAdHelper& offers = *VideoAdHelper::instance;
  offers.OpenSpecialOfferAdsPanel();
  Run(2);
  Ui().GoBack();
  const Object& advert = offers.specialOfferAdsPanel->GetObject();
  const MenuSign& wayThere = MenuSigns::instance->content->Get("advert").Get<MenuSign>();
  for (const bool isThere : {false, true}) {
    Preferences::SetString("local_ads", isThere ? "none" : "no-fill");
    LanguageManager::instance->ChangeLanguage();
    Run(4);
    EXPECT_EQ(advert.IsActive(), isThere);
    EXPECT_EQ(wayThere.isWanted, isThere);
  }
}

}  // namespace
}  // namespace veloria
