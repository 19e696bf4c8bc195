/*
 * Checks the wheel of fortune on two levels. The first tests use a SpinWheel alone: SpinInit fills
 * its slots from a table of prizes, Draw picks a slot, and Turn gives the angle that brings it to
 * the pointer. The later ones put tables into the shared SpinManager, open the page UISpin and let
 * time pass, then compare the coins and the amount at the top. There, the tables have to be set
 * before the page opens, and the service has to be reachable.
 */
#include "rewards/wheel/SpinWheel.h"

#include "ads/AdsManager.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/platform/Preferences.h"
#include "player/cosmetics/ShopInfo.h"
#include "player/economy/Economy.h"
#include "rewards/GiftPanelUIHelper.h"
#include "rewards/wheel/SpinManager.h"
#include "rewards/wheel/UISpin.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

class SpinWheelTest : public MainScene {};

SpinGifInfo Coins(int amount, int chance) { return {GiftType::SmallGold, amount, chance}; }

// Reads the prize under the pointer from the picture itself: the slot whose icon has the greatest
// height is the one at the top. This shows where the wheel really stopped, independently of the
// index that was drawn.
std::string AmountAtTop() {
  const auto height = [](const Ref<SpinSlot>& slot) { return slot->icon->GetObject().Position().y; };
  return (*std::ranges::max_element(UISpin::instance->spin, {}, height))->itemCount->text;
}

TEST_F(SpinWheelTest, PrizesLieOnItEquallyOften) {
  SpinWheel wheel;
  for (int round = 0; round < 50; ++round) {
    ASSERT_TRUE(wheel.SpinInit({Coins(1, 50), Coins(2, 50), Coins(3, 50), {GiftType::Spin, 1, 100}}, false));
    ASSERT_EQ(wheel.gifts.size(), 8U);
    // Indexed by the amount of coins, which is 1 to 3 here, so entry 0 stays unused and is skipped
    // below. Eight slots for three prizes mean 3 + 3 + 2: the first six slots hold each prize
    // twice, and a third copy can come at index 6 at the earliest.
    std::array<int, 4> count{};
    for (std::size_t i = 0; i < wheel.gifts.size(); ++i) {
      const auto prize = static_cast<std::size_t>(wheel.gifts[i].giftAmount);
      ASSERT_EQ(wheel.gifts[i].giftType, GiftType::SmallGold);
      // The wheel must not show one prize three times before it shows each of the others twice.
      if (++count[prize] == 3) EXPECT_GE(i, 6U);
    }
    EXPECT_GE(*std::min_element(count.begin() + 1, count.end()), 2);
  }
  // Without a prize that can lie on the wheel, SpinInit reports failure. That holds for an empty
  // table, for one with nothing but a further spin, and for one whose chance is negative.
  EXPECT_FALSE(wheel.SpinInit({}, true));
  EXPECT_FALSE(wheel.SpinInit({{GiftType::Spin, 1, 100}}, false));
  EXPECT_FALSE(wheel.SpinInit({Coins(1, -1)}, true));
}

TEST_F(SpinWheelTest, WhatThePlayerHasIsOnItOnlyWhenNothingElseIsLeft) {
  ShopInfo::instance->GrantDice(2);
  ShopInfo::instance->GrantCard(CardSet::Back, 5);
  const SpinGifInfo die{GiftType::Dice, 2, 10};
  const SpinGifInfo back{GiftType::BackCard, 5, 10};
  SpinWheel wheel;
  ASSERT_TRUE(wheel.SpinInit({die, back, Coins(1, 10)}, false));
  // The comparison covers type, amount and chance, so all the slots are copies of the one prize
  // that the player doesn't have yet.
  EXPECT_THAT(wheel.gifts, testing::Each(Coins(1, 10)));
  EXPECT_TRUE(wheel.SpinInit({die, back, Coins(1, -1)}, false)) << "coins that can't be won are nothing";
}

TEST_F(SpinWheelTest, AThingThatWasWonIsStillShownButNotWonAgain) {
  const SpinGifInfo die{GiftType::Dice, 2, 100};
  ShopInfo::instance->GrantDice(2);
  SpinWheel wheel;
  ASSERT_TRUE(wheel.SpinInit({die, Coins(1, 1)}, false));
  wheel.BringToTop(die);
  EXPECT_EQ(wheel.gifts.front().giftType, GiftType::Dice);
  // The prize is read before the first Draw too, so SpinInit must already have chosen one that can
  // be won. The die would win nearly always with its chance of 100 against 1 if owning it didn't
  // rule it out.
  for (int i = 0; i < 100; ++i, wheel.Draw()) ASSERT_EQ(wheel.Prize(), Coins(1, 1));
}

TEST_F(SpinWheelTest, EachSlotWinsAsOftenAsItsChanceSays) {
  constexpr int draws = 100000;
  SpinWheel wheel;
  const int chances[] = {60, 25, 40, 50, 15, 20, 3, 5};
  // Fills the slots directly instead of through SpinInit, so that they keep this order, on which
  // the expected shares depend.
  for (const int chance : chances) wheel.gifts.push_back(Coins(100, chance));
  std::array<double, SpinWheel::slots> expected{};
  double reached = 1;
  for (std::size_t i = 0; i < expected.size(); ++i) {
    // The slots are asked in turn, and a slot with chance c wins in c + 1 of 101 cases. The first
    // one wins with 61 / 101 = 0.604; the second is reached in the remaining 0.396 and wins 26 /
    // 101 of that, which is 0.102.
    const double wins = (chances[i] + 1) / 101.0;
    expected[i] = reached * wins;
    reached *= 1 - wins;
  }
  std::array<int, SpinWheel::slots> won{};
  for (int i = 0; i < draws; ++i) {
    wheel.Draw();
    ++won[static_cast<std::size_t>(wheel.GiftIndex)];
  }
  for (std::size_t i = 0; i < expected.size(); ++i) {
    // In about 0.052 of the rounds no slot wins, and the round starts again. Dividing by 1 - 0.052
    // = 0.948 spreads these over the slots, so the first one gets 0.604 / 0.948 = 0.637. With
    // 100000 draws, the tolerance of 0.005 is more than three standard deviations.
    EXPECT_NEAR(static_cast<double>(won[i]) / draws, expected[i] / (1 - reached), 0.005) << i;
  }
}

TEST_F(SpinWheelTest, ThePrizeStopsUnderThePointer) {
  SpinWheel wheel;
  wheel.GiftIndex = 0;
  // Four whole turns are 4 * 360 = 1440 degrees. Each slot takes 360 / 8 = 45 degrees, so slot 7
  // stops 7 * 45 = 315 degrees earlier, at 1125.
  EXPECT_EQ(wheel.Turn(), 1440);
  wheel.GiftIndex = 7;
  EXPECT_EQ(wheel.Turn(), 1125);

  Application::SetReachable(true);
  // Switches off the offer to double a prize by watching an advert, because its window would interrupt the test.
  AdsManager::instance->luckyWheel = false;
  SpinManager& manager = *SpinManager::instance;
  manager.giftInfo.clear();
  // A chance of 100 wins in 101 of 101 cases and one of -1 in none, which makes the result
  // certain. The amounts follow from the chances: 1100 for the winner and 999 for the other seven,
  // so a wrong slot at the top would be noticed.
  for (const int chance : {100, -1, -1, -1, -1, -1, -1, -1}) manager.giftInfo.push_back(Coins(chance + 1000, chance));
  manager.OpenSpin();
  Run(0.5);
  UISpin& page = *UISpin::instance;
  const int coins = Economy::Coin();
  page.Spin(false);
  manager.GrantGoldSpin();  // the player gets a golden spin while the wheel is still turning
  Run(5);
  EXPECT_EQ(AmountAtTop(), "1,100");
  Run(1);
  EXPECT_EQ(Economy::Coin(), coins + 1100);
  EXPECT_FALSE(Preferences::GetString("last_spin_time").empty());
}

TEST_F(SpinWheelTest, ThePointerShowsThePrizeAlsoWhenTheWheelHasNewOnes) {
  Application::SetReachable(true);
  AdsManager::instance->luckyWheel = false;
  // This is a reference to the manager's own table, so it has to be filled before OpenSpin puts
  // the prizes on the wheel.
  std::vector<SpinGifInfo>& table = SpinManager::instance->giftInfo;
  table = {Coins(30, 100)};
  while (table.size() < SpinWheel::slots) table.push_back(Coins(40, -1));
  SpinManager::instance->OpenSpin();
  UISpin::instance->Spin(false);
  Run(6);
  Ui().GoBack();
  Run(0.2);
  ASSERT_FALSE(UISpin::instance->IsTurning());
  // The one slot with 30 must still be at the top after the window with the prize is closed,
  // although the other seven show 40.
  EXPECT_EQ(AmountAtTop(), "30");
}

TEST_F(SpinWheelTest, AGiftThatComesWhileItTurnsIsReadAfterThePrize) {
  Application::SetReachable(true);
  AdsManager::instance->luckyWheel = false;
  SpinManager::instance->giftInfo = {Coins(30, 100)};
  SpinManager::instance->OpenSpin();
  UISpin& page = *UISpin::instance;
  page.Spin(false);
  GiftPanelUIHelper::Init({{GiftRewardType::coin, "7"}}, {});
  Run(4);
  // The gift of 7 coins was handed over at the start of the turn and has to wait, so that its
  // window neither covers the wheel nor comes before the prize.
  EXPECT_FALSE(GiftPanelUIHelper::IsOpen());
  Run(1);
  for (const char* amount : {"+30", "+7"}) {
    ASSERT_TRUE(GiftPanelUIHelper::IsOpen());
    EXPECT_EQ(GiftPanelUIHelper::instance->tiles->Child(0).Get("label").Get<Text>().text, amount);
    Ui().GoBack();
    Run(0.2);
  }
  EXPECT_FALSE(page.IsTurning());
}

TEST_F(SpinWheelTest, AnEarlierGoldenSpinThatThePlayerTurnsTurnsOnce) {
  Application::SetReachable(true);
  // Has to be stored before the scene is loaded, so that the game starts with a golden spin left
  // over. The manager and the page are fetched after loading, since the new scene brings its own.
  Preferences::SetInt("gold_spins", 1);
  world.LoadScene("Scenes/MainGame");
  Run(0.1);
  SpinManager::instance->giftInfo = {Coins(30, 100)};
  SpinManager::instance->goldenGiftInfo = {Coins(40, 100)};
  SpinManager::instance->OpenSpin();
  const Text& amount = *UISpin::instance->spin.front()->itemCount;
  // A copy of the colour on the ordinary wheel, taken before the golden one opens. The text is
  // held by reference and shows its current colour at the end.
  const Color ink = amount.color;
  const int coins = Economy::Coin();
  UISpin::OpenGold();
  for (int i = 0; i < 4; ++i) {
    Run(8);
    if (GiftPanelUIHelper::IsOpen()) Ui().GoBack();
  }
  // Exactly 40 more: a second golden turn would make it 80, and an ordinary one would add 30.
  EXPECT_EQ(Economy::Coin(), coins + 40);
  SpinManager::instance->OpenSpin();
  EXPECT_EQ(amount.color, ink) << "its ground isn't golden any more";
}

TEST_F(SpinWheelTest, AGoldenSpinThatTheLinkBreaksOffComesBackWithItAndLeavesTheDaysOwn) {
  Application::SetReachable(true);
  SpinManager::instance->CheckSpin();
  SpinManager::instance->giftInfo = {Coins(30, 100)};
  SpinManager::instance->goldenGiftInfo = {Coins(40, 100)};
  const int coins = Economy::Coin();
  SpinManager::instance->GrantGoldSpin();
  ASSERT_TRUE(StepUntil([] { return UISpin::instance && UISpin::instance->IsTurning(); }, 0.05));
  Application::SetReachable(false);
  Run(8);
  // The spin is used up when its prize is given, not when the wheel starts, so breaking off the
  // link doesn't cost the player anything.
  EXPECT_EQ(SpinManager::GoldSpins(), 1);
  UISpin::instance->OnBack();
  Run(3);
  EXPECT_FALSE(UISpin::instance->IsShown());
  Application::SetReachable(true);
  Run(12);
  EXPECT_EQ(SpinManager::GoldSpins(), 0);
  EXPECT_EQ(Economy::Coin(), coins + 40);
  EXPECT_EQ(Preferences::GetString("last_spin_time"), "");
}

TEST_F(SpinWheelTest, WhoeverBuysSomethingBeforeTheirGoldenSpinDoesntFindItOnTheWheel) {
  Application::SetReachable(true);
  AdsManager::instance->luckyWheel = false;
  Economy::SetLevel(6);
  SpinManager::instance->giftInfo = {Coins(30, 100)};
  // The 50 coins with chance 0 can still win, in 1 of 101 cases, while the 40 with -1 can't.
  // Without them the die would stay on the wheel even after the player owns it, as nothing else
  // would be left.
  SpinManager::instance->goldenGiftInfo = {{GiftType::Dice, 2, 100}, Coins(40, -1), Coins(50, 0)};
  SpinManager::instance->OpenSpin();
  UISpin& page = *UISpin::instance;
  page.Spin(false);
  Run(6);
  Ui().GoBack();
  page.OnBack();
  Run(1);
  ASSERT_TRUE(page.IsGoldenSpinOffered());
  const auto hasThing = [&] {
    return std::ranges::any_of(page.spin, [](const Ref<SpinSlot>& slot) { return slot->card->GetObject().IsActive(); });
  };
  EXPECT_TRUE(hasThing());
  Ui().OpenPanel(Ui().gameMode);  // the player leaves the wheel of fortune for another page
  ShopInfo::instance->GrantDice(2);
  Ui().GoBack();
  EXPECT_TRUE(page.IsGoldenSpinOffered());
  EXPECT_FALSE(hasThing());
}

TEST_F(SpinWheelTest, APrizeWaitsForWhoeverHasGoneOnToAGame) {
  Application::SetReachable(true);
  SpinManager& manager = *SpinManager::instance;
  manager.giftInfo = {Coins(30, 100)};
  const int coins = Economy::Coin();
  manager.OpenSpin();
  UISpin::instance->Spin(false);
  Run(1);
  Ui().OpenPanel(Ui().gameMode);
  manager.GrantGoldSpin();  // the player gets a golden spin after they have left the wheel's page for a game
  Run(7);
  // Neither the finished turn nor the golden spin may open a window over the page that the player
  // has gone to. The coins are held back as well until the main menu is shown.
  EXPECT_EQ(Ui().Topmost(), Ui().gameMode);
  EXPECT_EQ(Economy::Coin(), coins);
  Ui().GoToMainMenu();
  Run(1);
  EXPECT_EQ(Economy::Coin(), coins + 30);
}

}  // namespace
}  // namespace veloria
