/*
 * Checks the panel that shows the player what they have got: what stands on its tiles, and when it
 * opens. Gifts that can't be shown yet wait in a line that outlasts a new start of the scene, and
 * closing one lets the next one come. The tests hand gifts to Init or InitInTurn, run the world
 * for a moment so that the panel can open or close, and read its labels. The last two tests do
 * without the panel.
 */
#include "rewards/GiftPanelUIHelper.h"

#include "engine/draw/Text.h"
#include "player/economy/Economy.h"
#include "player/economy/VipManager.h"
#include "rewards/GiftUtil.h"
#include "rewards/HonorChamberManager.h"
#include "rewards/Rewards.h"
#include "tests/MainScene.h"
#include "ui/WindowTurn.h"
#include "ui/doors/TableDoor.h"

namespace veloria {
namespace {

using enum GiftRewardType;

class GiftPanelTest : public MainScene {
 protected:
  static std::vector<std::string> Amounts() {
    std::vector<std::string> amounts;
    for (Object* tile : GiftPanelUIHelper::instance->tiles->Children()) {
      // Tiles of the gift before may still be there while they go away, so they are left out.
      if (!tile->IsDying()) amounts.push_back(tile->Get("label").Get<Text>().text);
    }
    return amounts;
  }
};

TEST_F(GiftPanelTest, ShowsOneTileForEachKind) {
  int skipped = 0;
  GiftPanelUIHelper::Init({}, {}, [&] { ++skipped; });
  EXPECT_FALSE(GiftPanelUIHelper::IsOpen());
  GiftPanelUIHelper::Init({{coin, "500"}, {xp, "300"}, {cup, "4"}, {vip, "7"}, {coin, "1500"}, {dice, "99"}}, {},
                          [&] { ++skipped; });
  // Both coin gifts share one tile, which shows 1,500 and not the sum of 2,000.
  EXPECT_THAT(Amounts(), testing::ElementsAre("+1,500", "300", "+7", ""));
  Run(1);
  EXPECT_EQ(skipped, 0);
  Ui().GoBack();
  Run(0.2);
  EXPECT_FALSE(GiftPanelUIHelper::IsOpen());
  EXPECT_EQ(skipped, 1);
  GiftPanelUIHelper::Init({{double_avatar, "3-8"}}, {});
  EXPECT_EQ(Amounts().size(), 1u);
  Ui().GoBack();
  GiftPanelUIHelper::Init({{border, "2"}}, {});
  EXPECT_TRUE(GiftPanelUIHelper::instance->tiles->Get("thing/wearer").IsActive()) << "a border is no empty ring";
}

TEST_F(GiftPanelTest, WhatVipAddsIsNamedAlsoAfterANewStart) {
  VipManager::SetVIP(true);
  const int coins = Economy::Coin();
  // The turn of a call keeps the gift waiting while the scene is loaded anew. The bonus must
  // therefore be kept with the gift, or the panel couldn't name it later.
  std::optional<WindowTurn> call(std::in_place, WindowTurn::Rank::Call);
  GiftPanelUIHelper::InitInTurn(Rewards::Give({{coin, "500"}}, {"Test", "Test"}), {});
  world.LoadScene("Scenes/MainGame");
  Run(0.2);
  call.reset();
  Run(0.2);
  ASSERT_TRUE(GiftPanelUIHelper::IsOpen());
  const std::string share = std::to_string(Economy::Coin() - coins - 500);
  EXPECT_EQ(GiftPanelUIHelper::instance->tiles->Get("vip").Get<Text>().text, "VIP +" + share);
}

TEST_F(GiftPanelTest, GiftsThatComeTogetherAreReadOneAfterTheOther) {
  std::vector<std::string> closed;
  for (const char* amount : {"1", "2", "3"}) {
    GiftPanelUIHelper::Init({{coin, amount}}, {}, [&closed, amount] { closed.push_back(amount); });
  }
  for (const char* amount : {"+1", "+2", "+3"}) {
    Run(0.2);
    EXPECT_THAT(Amounts(), testing::ElementsAre(amount));
    Ui().GoBack();
  }
  Run(0.2);
  EXPECT_FALSE(GiftPanelUIHelper::IsOpen());
  EXPECT_THAT(closed, testing::ElementsAre("1", "2", "3"));
  std::optional<WindowTurn> call(std::in_place, WindowTurn::Rank::Call);
  // InitInTurn waits until the call's turn is given up, whereas Init opens the panel at once even
  // during the call.
  GiftPanelUIHelper::InitInTurn({{coin, "4"}}, {});
  Run(0.2);
  EXPECT_FALSE(GiftPanelUIHelper::IsOpen()) << "it would lie over a friend's call";
  GiftPanelUIHelper::Init({{coin, "3"}}, {});
  EXPECT_TRUE(GiftPanelUIHelper::IsOpen()) << "the player has just bought it";
  Ui().GoBack();
  call.reset();
  Run(0.2);
  EXPECT_TRUE(GiftPanelUIHelper::IsOpen());
  Ui().GoBack();
  for (const char* amount : {"4", "5"}) GiftPanelUIHelper::Init({{coin, amount}}, {});
  world.LoadScene("Scenes/MainGame");
  Run(0.2);
  EXPECT_THAT(Amounts(), testing::ElementsAre("+5")) << "the game was killed while the player read the one before";
}

TEST_F(GiftPanelTest, ADoubleTapClosesOneGift) {
  for (const char* amount : {"1", "2"}) GiftPanelUIHelper::Init({{coin, amount}}, {});
  Run(1);
  // The place is read once and used for both taps. The second tap comes when the first gift has
  // just been closed, and must not close the next one unread.
  const Vec2 key = GiftPanelUIHelper::instance->panel->Get("ok").WorldRect().Center();
  for (int tap = 0; tap < 2; ++tap) {
    for (const auto kind : {RawInput::Kind::PointerDown, RawInput::Kind::PointerUp}) {
      input.Add({.kind = kind, .position = key});
      Run(0.15);
    }
  }
  EXPECT_TRUE(GiftPanelUIHelper::IsOpen());
  EXPECT_THAT(Amounts(), testing::ElementsAre("+2"));
}

TEST_F(GiftPanelTest, WhatCameDuringAGameIsReadInTheMenuAlsoAfterAnotherStart) {
  // Tells whether a new gift stays hidden. Each time it returns true, one more gift is left
  // waiting, and the loop at the end counts on that: two came unseen, so the panel opens twice and
  // then no more.
  const auto comesUnseen = [this] {
    GiftPanelUIHelper::Init({{coin, "5"}, {double_avatar, "3-8"}}, {});
    Run(0.2);
    return !GiftPanelUIHelper::IsOpen();
  };
  Ui().Sit(Ui().gameMode);
  EXPECT_FALSE(comesUnseen()) << "the player may stay in a room to talk for hours";
  Ui().GoBack();
  struct WaitingRoom final : TableDoor {
    bool IsWaiting() const override { return true; }
  } waitingRoom;
  TableDoor* const usual = std::exchange(TableDoor::instance, &waitingRoom);
  EXPECT_TRUE(comesUnseen());
  TableDoor::instance = usual;
  Ui().Leave();
  // Pretends that the wait page is open, as when the player is about to enter another table.
  Ui().waitPage = Ui().mainMenu;
  EXPECT_TRUE(comesUnseen());
  world.LoadScene("Scenes/MainGame");
  for (const bool isNews : {true, true, false}) {
    Run(0.2);
    EXPECT_EQ(GiftPanelUIHelper::IsOpen(), isNews);
    if (isNews) Ui().GoBack();
  }
}

TEST_F(GiftPanelTest, CupsAreKeptInTheOrderInWhichTheyWereWon) {
  EXPECT_EQ(HonorChamberManager::GetCurrentClientCupsAsString(), "[]");
  // A cup won twice stays at its first place. The stored list keeps 99, while the list of known
  // cups leaves it out and holds only 3.
  for (const int cup : {99, 3, 99}) HonorChamberManager::AddNewCup(cup);
  EXPECT_EQ(HonorChamberManager::GetCurrentClientCupsAsString(), "[99,3]");
  ASSERT_EQ(HonorChamberManager::GetCurrentClientCups().size(), 1u) << "99 is in no catalogue";
  EXPECT_FALSE(HonorChamberManager::GetCurrentClientCups()[0].description.fa.empty());
}

TEST_F(GiftPanelTest, DailyAmountsAreRoundedWithinTheirRange) {
  for (int i = 0; i < 50; ++i) {
    DailyRewardItem item{coin};
    GiftUtil::UpdateDailyGiftAmountValue(item, 100, 200, 5);
    // Both ends of the range are multiples of 5 themselves, so rounding needn't carry an amount
    // out of it.
    EXPECT_TRUE(item.dailyValue >= 100 && item.dailyValue <= 200 && item.dailyValue % 5 == 0) << item.dailyValue;
  }
}

}  // namespace
}  // namespace veloria
