#include "games/table/GameEndPanel.h"

#include "economy/Economy.h"
#include "economy/VipManager.h"
#include "engine/draw/Text.h"
#include "progression/ExpManager.h"
#include "progression/GameRewards.h"
#include "tests/MainScene.h"
#include "ui/sound/AudioManager.h"

namespace veloria {
namespace {

class GameEndPanelTest : public MainScene {
 protected:
  static Object& Win() { return *Ui().panels.at(Panel::Win); }
  static std::string TextOf(Object& panel, const char* path) { return panel.Get(path).Get<Text>().text; }
};

TEST_F(GameEndPanelTest, VictoryAndDefeatAreHeard) {
  const auto sources = AudioManager::instance->GetObject().AllBelow<AudioSource>();
  for (const bool isWon : {true, false}) {
    for (AudioSource* const source : sources) source->Stop();
    isWon ? GameEndPanel::WinGame(0, 500, 0, 50, false, false, false, 0) : GameEndPanel::LoseGame(5);
    EXPECT_TRUE(std::ranges::any_of(sources, &AudioSource::IsPlaying));
  }
}

TEST_F(GameEndPanelTest, AWinCountsUpAndTellsWhatVipAdds) {
  Preferences::SetInt("VIP", 1);
  GameEndPanel::WinGame(0, 500, 0, 50, false, false, false, 0);
  Run(0.4);
  const int halfway = std::stoi(TextOf(Win(), "exp/number"));
  EXPECT_TRUE(halfway > 5 && halfway < 45) << halfway;
  Run(2);
  EXPECT_EQ(TextOf(Win(), "exp/number"), "+50");
  EXPECT_EQ(TextOf(Win(), "coins/number"), "+0");
  EXPECT_EQ(TextOf(Win(), "coins/vip/label"), "VIP +50") << "of the fee when there is no prize";
  EXPECT_EQ(TextOf(Win(), "level/progress"), "60 / 150");
  EXPECT_FALSE(Win().Get("cups").IsShown());
  EXPECT_EQ(Ui().Topmost().Get(), &Win());
}

TEST_F(GameEndPanelTest, ABigWinTellsTheLastLevelThatItReaches) {
  const int level = Economy::Level();
  const int gained = 2 * (LevelAt(level).maxValue + LevelAt(level + 1).maxValue);
  GameEndPanel::WinGame(0, 500, 0, gained, false, false, false, 0);
  Run(4);
  const std::string told = TextOf(Win(), "level/missing");
  GameRewards::instance->IncreaseExp(gained);
  Ui().GoToMainMenu();
  Run(60);
  ASSERT_GT(Economy::Level(), level + 1);
  EXPECT_EQ(told, "به سطح " + std::to_string(Economy::Level()) + " رسیدید!");
}

TEST_F(GameEndPanelTest, OnlineCoinsHaveNoVipPartAndADrawIsNoVictory) {
  Preferences::SetInt("VIP", 1);
  GameEndPanel::WinGame(100, 50, 3, 5, true, true, true, 4);
  Run(1);
  EXPECT_FALSE(Win().Get("coins/vip").IsShown());
  EXPECT_EQ(TextOf(Win(), "title"), "مساوی شد");
  EXPECT_EQ(TextOf(Win(), "tickets/number"), "+4");
}

TEST_F(GameEndPanelTest, ALossShowsOnlyWhatItBrought) {
  for (const int exp : {0, 5}) {
    GameEndPanel::LoseGame(exp);
    Object& panel = *Ui().panels.at(Panel::Lose);
    EXPECT_EQ(panel.Get("exp").IsShown(), exp > 0);
    EXPECT_EQ(panel.Get("rewardsTitle").IsShown(), exp > 0);
    EXPECT_FALSE(panel.Get("coins").IsShown());
  }
}

}  // namespace
}  // namespace veloria
