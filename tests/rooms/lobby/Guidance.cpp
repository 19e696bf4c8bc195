#include <thread>

#include "games/progression/ExpManager.h"
#include "games/progression/GameRewards.h"
#include "games/progression/TutorialHint.h"
#include "player/economy/Economy.h"
#include "player/economy/VipManager.h"
#include "rewards/GiftPanelUIHelper.h"
#include "rooms/lobby/UnlockMapHelper.h"
#include "services/settings/GameSettings.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

class Guidance : public MainScene {
 protected:
  static bool IsSeen(const char* hint) { return Ui().GetObject().Get(hint).IsShown(); }
  // Restarts the game for a player who is at this level.
  void StartAt(int level) {
    Economy::SetLevel(level);
    Preferences::SetInt("rule_ver", GameSettings::RulesVersion());
    world.LoadScene("Scenes/MainGame");
    Run(0.1);
  }
  // Gives the player enough experience to reach the next level.
  void ReachNextLevel() {
    GameRewards::instance->IncreaseExp(ExpManager::CurrentLvl().maxValue);
    Run(6);
    UnlockMapHelper::instance->ClosePanel();  // which shows the tables that the new level opens to the player
    Run(4);
  }
};

TEST_F(Guidance, ANewPlayerIsLedToEachWayOfPlayingOnce) {
  EXPECT_TRUE(IsSeen("welcomeHint"));
  Ui().OpenPanel(Ui().gameMode);
  EXPECT_TRUE(IsSeen("offlineHint"));
  Ui().GoToMainMenu();
  Run(0.5);
  EXPECT_FALSE(IsSeen("welcomeHint"));
  ReachNextLevel();
  EXPECT_TRUE(IsSeen("onlineHint")) << "the menu was open all the time";
}

TEST_F(Guidance, OnlyWhoHasNoNameIsToldToChooseOne) {
  Preferences::SetString("client_id", "me");
  StartAt(4);
  EXPECT_TRUE(IsSeen("nameHint"));
  Preferences::SetString("name", "Sara");
  StartAt(4);
  EXPECT_FALSE(IsSeen("nameHint"));
}

TEST_F(Guidance, AHintThatWasFollowedIsGone) {
  StartAt(2);
  Ui().OpenPanel(Ui().gameMode);
  EXPECT_TRUE(IsSeen("luckyHint"));
  TutorialHint::MarkDone("toturiallucky", "Lucky_Tutorial");
  EXPECT_FALSE(IsSeen("luckyHint"));
}

TEST_F(Guidance, ReachingLevelTwentyBringsVipOnce) {
  StartAt(20);
  EXPECT_EQ(VipManager::VIP_Duration(), 0);
  StartAt(19);
  ReachNextLevel();
  EXPECT_EQ(VipManager::VIP_Duration(), 0) << "the level's own gift comes first";
  Preferences::Delete("trades");
  // Waits until the request for the gift of the new level has failed. The windows about the new level only open after
  // that.
  StepUntil([] { return VipManager::VIP_Duration() != 0; }, 0.05);
  EXPECT_EQ(VipManager::VIP_Duration(), 3);
  Ui().GoToMainMenu();  // closes the shop's offer of the day, which has opened by itself
  EXPECT_TRUE(StepUntil(GiftPanelUIHelper::IsOpen));
}

}  // namespace
}  // namespace veloria
