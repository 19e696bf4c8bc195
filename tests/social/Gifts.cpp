/*
 * Checks how rewards reach the player's balances and belongings, and how codes and purchases live
 * on as open trades until the server has settled them. GiftsTest hands rewards straight to the
 * managers in the main scene. GiftCodesTest sets the server's text in `answer` and its statuses by
 * path, starts a request, lets the game work until a condition holds and then compares balances,
 * open trades or the number of requests. The answer has to be set before the step that asks for
 * it. Trades::AskForOpen gives a trade that stayed open another try.
 */
#include "social/gifts/GiftManager.h"

#include "base/Json.h"
#include "chat/packs/PreDefineChatManager.h"
#include "engine/animation/Animation.h"
#include "engine/platform/Files.h"
#include "engine/ui/Translation.h"
#include "player/cosmetics/ShopInfo.h"
#include "player/economy/Economy.h"
#include "player/economy/Levels.h"
#include "player/economy/Trades.h"
#include "rewards/GiftPanelUIHelper.h"
#include "rewards/KeptRewards.h"
#include "services/settings/Configuration.h"
#include "services/settings/GameSettings.h"
#include "social/gifts/DiamondManager.h"
#include "social/gifts/FreeCoins.h"
#include "tests/social/Backend.h"

namespace veloria {
namespace {

class GiftsTest : public MainScene {
 protected:
  static void Give(const char* gift) {
    GiftManager::instance->GiveReward(GiftReward::Read(Json::Parse(gift)), "1", "");
  }
};

TEST_F(GiftsTest, TheGoldenSpinTakesThePlaceOfThePopup) {
  const int before = Economy::Coin();
  // The gift with the spin comes first: the second gift opens the panel, and after that IsOpen
  // could no longer show that the spin had kept it shut.
  Give(R"({"gold_spin":1,"coin":50})");
  EXPECT_EQ(Economy::Coin(), before + 50);
  EXPECT_FALSE(GiftPanelUIHelper::IsOpen());
  Give(R"({"coin":50})");
  EXPECT_TRUE(GiftPanelUIHelper::IsOpen());
}

TEST_F(GiftsTest, WhatOnlyAnotherPartOfTheGameCanGiveWaitsForIt) {
  Give(R"({"chat_pack":2,"music":3})");
  EXPECT_TRUE(PreDefineChatManager::instance->IsBought(2));
  EXPECT_EQ(ShopInfo::instance->purchaseMusicsId, std::vector{3});
  // Nobody takes this kind yet, so both values have to wait. Register then hands them over at
  // once, in the order in which they were kept.
  for (const char* value : {"5", "7"}) KeptRewards::Keep("a later kind", value);
  std::vector<std::string> taken;
  const auto take = [&](const std::string& value) { taken.push_back(value); };
  KeptRewards::Register("a later kind", take);
  EXPECT_EQ(taken, (std::vector<std::string>{"5", "7"}));
  // With a taker registered, a value goes straight to it.
  KeptRewards::Keep("a later kind", "9");
  EXPECT_EQ(taken.back(), "9");
  // Each stored reward is given out once: whoever asks for rewards later doesn't get it again.
  KeptRewards::Register("a later kind", take);
  EXPECT_EQ(taken.size(), 3U);
  // `take` writes to the local list `taken`, so it must not stay registered when the test ends.
  KeptRewards::Register("a later kind", {});
}

// Players can only watch some adverts before they must wait. A player has watched three when the limit is lowered to
// two: their waiting time must begin and end all the same.
TEST_F(GiftsTest, WhereTheLimitOfFilmsWasLoweredTheirPauseEndsAllTheSame) {
  // The count of 3 is already past the new limit of 2, so a check that waits for the count to
  // equal the limit would never start the pause.
  Preferences::SetInt("ad_count", 3);
  GameSettings::SetAdsLimitCount(2);
  constexpr double day = 86400;
  // The first check starts the pause and leaves the count at 3. The clock then moves on by a day,
  // and the second check finds the pause over and sets the count to 0.
  for (const int films : {3, 0}) {
    FreeCoins::instance->CheckAdLimitTime();
    EXPECT_EQ(FreeCoins::AdsCount(), films);
    Configuration::SetServerTime(Configuration::ServerTime().Plus(day));
  }
}

class GiftCodesTest : public WithBackend {};

TEST_F(GiftCodesTest, WhatAGiftBroughtIsOnTheDiskAsSoonAsItIsTaken) {
  answer = R"({"version":"1","data":{"music":7}})";
  bool isTaken = false;
  GiftManager::instance->GetGiftFromPush("welcome", "", [&](bool taken) { isTaken = taken; });
  ASSERT_TRUE(DrainUntil(world.queue, [&] { return isTaken; }));
  // Reads the file itself, since a value from Preferences wouldn't prove that it had been written.
  // Each entry of "texts" is a text, so the record in "shop_info" has to be parsed a second time.
  const Json kept = Json::Parse(ReadFile(folder + "/preferences.json").value())["texts"];
  EXPECT_EQ(kept["trades"], Json("[]"));
  EXPECT_EQ(Json::Parse(kept["shop_info"].As<std::string>())["MB"], Json(Json::List{7}));
}

TEST_F(GiftCodesTest, TheLadderOfFriendsHearsOfAGiftThatComesLate) {
  answer = "already owned";
  Trades::Make("referral_gift", Json::Record{{"code", "first friend"}});
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return Count("/get_referral_data/") == 1; }));
}

TEST_F(GiftCodesTest, ALevelsGiftIsNeverLostToWhoHasTheLevel) {
  const std::string code = LevelAt(5).giftCode;
  struct Case {
    int level, upload;
    const char* answer;
    // How many requests for the gift the server gets, and whether the trade stays open for a later
    // try.
    std::ptrdiff_t asked;
    bool isOpen;
  };
  // A player who reaches level 5 gets a gift by a code. Here the code brings nothing: the game couldn't upload the new
  // level, or the server doesn't know the level yet, or an older server doesn't know the gift. On level 4 the player
  // has guessed the code.
  for (const Case& one : {Case{5, 400, "", 0, true},
                          {5, 200, "level too low", 1, true},
                          {5, 200, "wrong code", 1, true},
                          {4, 200, "level too low", 1, false}}) {
    Economy::SetLevel(one.level);
    answer = one.answer;
    // When the upload of the level fails with 400, the gift isn't even asked for, hence 0 requests
    // in the first case. Otherwise the server refuses it with 403.
    statuses = {{"/profile/", one.upload}, {"/gift/", 403}};
    // A trade that the case before left open would be counted in this one too.
    Preferences::Delete("trades");
    // The count runs on through all the cases, so only the difference belongs to this one.
    const std::ptrdiff_t before = Count("/gift/");
    bool isTold = false;
    GiftManager::instance->GetGiftFromPush(code, "", [&](bool) { isTold = true; });
    ASSERT_TRUE(DrainUntil(world.queue, [&] { return isTold; }));
    EXPECT_EQ(Count("/gift/") - before, one.asked) << one.level << " " << one.answer;
    // "level too low" keeps the trade open on level 5 but closes it on level 4: the player's own
    // level decides, not the answer alone.
    EXPECT_EQ(Trades::CountOpen("gift"), one.isOpen ? 1 : 0) << one.level << " " << one.answer;
  }
}

TEST_F(GiftCodesTest, WhoeverHasTypedACodeHearsThatItBringsNothingAlsoLate) {
  struct Case {
    const char* answer;
    int status;
    bool isTyped, isTold;
  };
  const auto isTold = [] { return !Ui().errorText->en.empty(); };
  for (const Case& one :
       {Case{"wrong code", 404, true, true}, {"already owned", 200, true, true}, {"", 404, false, false}}) {
    Ui().errorText->Set({});
    // A 503 settles nothing, so the trade stays open and the player reads that the gift will come
    // later, whether the code was typed or pushed.
    statuses = {{"/gift/", 503}};
    if (one.isTyped) {
      GiftManager::instance->GetGiftCode("nowruz");
    } else {
      GiftManager::instance->GetGiftFromPush("nowruz", "");
    }
    ASSERT_TRUE(StepUntil(isTold)) << "that it will come soon";
    // Clears the first message, so that isTold below can only see one that comes with the final
    // answer.
    Ui().errorText->Set({});
    answer = one.answer;
    statuses = {{"/gift/", one.status}};
    // The second try gets the final answer, which closes the trade in every case. Only a typed
    // code brings a message then; a pushed one ends silently.
    Trades::AskForOpen();
    ASSERT_TRUE(StepUntil([] { return Trades::CountOpen("gift") == 0; }));
    EXPECT_EQ(isTold(), one.isTold) << one.answer;
  }
}

TEST_F(GiftCodesTest, WhatIsRefusedCostsNothing) {
  struct Case {
    const char *trade, *what, *path;
    // The error status with which the server refuses the purchase, and how many coins, tickets and gift tickets the
    // player gets back.
    int status, coins, tickets, donateTickets;
    bool isPaidByTrade = true;  // otherwise the page that sells it has taken the price before
  };
  const auto balances = [] { return std::array{Economy::Coin(), Economy::FreeTickets(), Economy::TicketDonate()}; };
  Economy::SetCoin(500);
  Economy::SetTicket(500);
  Economy::SetTicketDonate(500);
  // The clan's founding is refused with status 200, so there the refusal can be known by this text
  // only.
  answer = "duplicate name";
  for (const Case& one :
       {Case{"gift card", R"({"gifts":{"coin":1},"clan":"","isForClan":false,"coins":70,"tickets":5})", "/giftCard/",
             400, 70, 5, 0, false},
        {"send_souvenir", R"({"receiver":"a","id":1,"price":70,"price_type":4,"anonymous":false})", "/send_souvenir/",
         400, 70, 0, 0},
        {"birthday_gift", R"({"to":"a","text":"","amount":70,"card":0})", "/send_donate_gift/", 400, 0, 0, 70},
        {"birthday_message", R"({"to":"a","text":"","cost":70})", "/send_birthday_message/", 400, 0, 70, 0},
        {"donation", R"({"index":1,"amount":70,"players":["a"],"room":"b"})", "/donate/", 400, 0, 0, 70},
        {"call", R"({"room":"a","tier":"b","cost":70})", "/notify_game/", 400, 0, 70, 0},
        {"clan room", R"({"room":"a","clan":"b"})", "/notify_game/", 400, 0, 0, 0},
        {"clan_found", R"({"name":"Simorgh","flag":1,"tickets":70})", "/clans/", 200, 0, 70, 0}}) {
    statuses = {{one.path, one.status}};
    // Read anew for each case, because the gift card leaves the player with 70 coins and 5 tickets
    // more than before.
    const auto before = balances();
    Trades::Make(one.trade, Json::Parse(one.what));
    const auto [coins, tickets, donateTickets] = balances();
    if (one.isPaidByTrade) {
      // Trades::Make takes the price at once, before the server has answered. The souvenir lowers
      // the coins by 70 here, and the refusal brings the same 70 back below.
      EXPECT_EQ(before, (std::array{coins + one.coins, tickets + one.tickets, donateTickets + one.donateTickets}))
          << one.trade;
    }
    ASSERT_TRUE(StepUntil([&] { return Trades::CountOpen(one.trade) == 0; })) << one.trade;
    EXPECT_EQ(balances(), (std::array{coins + one.coins, tickets + one.tickets, donateTickets + one.donateTickets}))
        << one.trade;
  }
}

TEST_F(GiftCodesTest, DiamondsWaitForAPhoneNumberAndComeOnce) {
  const auto asked = [this] { return Count("/action_create_diamond/"); };
  answer = "phone_number_missing";
  statuses = {{"/action_create_diamond/", 400}};
  DiamondManager::AddDiamond("Gift", 5);
  ASSERT_TRUE(DrainUntil(world.queue, [] { return Ui().errorPanel->GetObject().IsShown(); }));
  // The refused trade is still open, but as long as no number is verified this try must not reach
  // the server.
  Trades::AskForOpen();
  EXPECT_EQ(Trades::CountOpen("diamonds"), 1);
  EXPECT_EQ(asked(), 1) << "without a number there is nothing to ask";

  answer = "{}";
  statuses.clear();
  Preferences::SetInt("sms_verified", 1);
  Trades::AskForOpen();
  ASSERT_TRUE(DrainUntil(world.queue, [] { return Trades::CountOpen("diamonds") == 0; }));
  // The trade was closed by the second request, so this call finds nothing to ask and the count
  // stays at 2.
  Trades::AskForOpen();
  EXPECT_EQ(asked(), 2);
}

}  // namespace
}  // namespace veloria
