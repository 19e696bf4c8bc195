/*
 * Ends games through `WinGame` and `LoseGame` on the main scene and reads the labels of the win
 * and lose panels by their paths. The numbers grow while the scene runs, so a test must call `Run`
 * before it reads a final value.
 */
#include "ui/table/GameEndPanels.h"

#include "engine/draw/Text.h"
#include "shop/VipManager.h"
#include "tests/ui/MainScene.h"

namespace veloria {
namespace {

class GameEndPanelsTest : public MainScene {
 protected:
  static Object& Win() { return *Ui().panels.at(Panel::Win); }
  static Object& Lose() { return *Ui().panels.at(Panel::Lose); }
  static std::string TextOf(Object& panel, const char* path) { return panel.Get(path).Get<Text>().text; }
};

TEST_F(GameEndPanelsTest, AWinCountsUpAndTellsWhatVipAdds) {
  VipManager::instance->plusCoinPercent = 10;
  Preferences::SetInt("VIP", 1);
  // With no prize, the VIP part comes from the fee: 10 percent of 500 is 50.
  Ui().WinGame(0, 500, 0, 85, false, false, false, 0);
  Run(0.4);
  const int halfway = std::stoi(TextOf(Win(), "exp/number"));
  // A value strictly between the ends shows that the label counts up and doesn't jump to 85.
  EXPECT_TRUE(halfway > 10 && halfway < 80) << halfway;
  Run(2);
  EXPECT_EQ(TextOf(Win(), "exp/number"), "+85");
  EXPECT_EQ(TextOf(Win(), "coins/number"), "+0");
  EXPECT_EQ(TextOf(Win(), "coins/vip/label"), "VIP +50") << "of the fee when there is no prize";
  EXPECT_EQ(TextOf(Win(), "level/progress"), "85 / 100");
  EXPECT_FALSE(Win().Get("cups").IsShown());
  EXPECT_EQ(Ui().activePanel.Get(), &Win());
}

TEST_F(GameEndPanelsTest, OnlineCoinsHaveNoVipPartAndADrawIsNoVictory) {
  VipManager::instance->plusCoinPercent = 10;
  // VIP is on here too, so a missing VIP cannot be why its part is hidden.
  Preferences::SetInt("VIP", 1);
  Ui().WinGame(100, 50, 3, 5, true, true, true, 4);
  Run(1);
  EXPECT_FALSE(Win().Get("coins/vip").IsShown());
  EXPECT_EQ(TextOf(Win(), "title"), "مساوی شد");
  EXPECT_EQ(TextOf(Win(), "tickets/number"), "+4");
}

TEST_F(GameEndPanelsTest, ALossWithoutExperienceIsShownOfflineOnly) {
  // The online case comes first, because a panel left open by the offline call would spoil the
  // check that nothing is shown.
  GameManager::instance->gameMode = PresentGame::GameMode::Online;
  Ui().LoseGame(0, 0);
  EXPECT_FALSE(Lose().IsShown());
  GameManager::instance->gameMode = PresentGame::GameMode::Offline;
  Ui().LoseGame(0, 0);
  EXPECT_TRUE(Lose().IsShown());
}

}  // namespace
}  // namespace veloria
