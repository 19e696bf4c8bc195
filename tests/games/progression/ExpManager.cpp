/*
 * Gives the player experience in the main scene, lets the game run for some seconds and checks the
 * level, the stored points and the window that tells of newly unlocked maps. What happens depends
 * on where the player is: the window opens over the main menu, but waits while they sit at a table
 * or look at another page. Loading the scene again plays the part of a new start of the game,
 * which picks up what was left undone. The lengths of the runs matter, because several checks fall
 * in the middle of an animation or a wait.
 */
#include "games/progression/ExpManager.h"

#include <algorithm>

#include "engine/animation/Animation.h"
#include "games/progression/GameRewards.h"
#include "player/clans/Clans.h"
#include "player/economy/Economy.h"
#include "rewards/GiftPanelUIHelper.h"
#include "rooms/lobby/OfflineMaps.h"
#include "rooms/lobby/UnlockMapHelper.h"
#include "services/settings/GameSettings.h"
#include "tests/MainScene.h"
#include "ui/WindowTurn.h"

namespace veloria {
namespace {

class ExperienceTest : public MainScene {
 protected:
  // The player's level, and the experience that they have gained since reaching it.
  static std::pair<int, int> Standing() { return {Economy::Level(), Preferences::GetInt("currentexp")}; }
};

TEST_F(ExperienceTest, FillsLevelsAndUnlocksTheirMaps) {
  GameRewards::instance->IncreaseExp(15);
  Run(2);
  EXPECT_EQ(Standing(), std::pair(1, 15));
  // The game adds experience in steps of 8 points. So the first level is full after 17 steps, and the points of the
  // last step that were too much for it are lost.
  bool isDone = false;
  GameRewards::instance->IncreaseExp(167, [&] { isDone = true; });
  Run(3);
  EXPECT_TRUE(UnlockMapHelper::instance->unlockPanel->IsShown());
  Run(30);
  EXPECT_FALSE(isDone) << "the player may still read it";
  UnlockMapHelper::instance->ClosePanel();
  Run(2);
  EXPECT_TRUE(isDone);
  // The first level took 17 steps of 8, which is 136 of the 167 points. The remaining 31 count
  // towards level 2.
  EXPECT_EQ(Standing(), std::pair(2, 31));
}

TEST_F(ExperienceTest, DuelsOfTheClansAreNewsForTheirMembers) {
  Preferences::SetInt("rule_ver", GameSettings::RulesVersion());
  Economy::SetLevel(20);
  UnlockMapHelper::instance->CheckLevel();
  for (const char* const clan : {"", "1"}) {
    Preferences::SetString("clan_id", clan);
    // The clan is set both in the preferences and in `Clans::data`. The latter is shared by the
    // whole program, so it is emptied at the end of the test.
    Clans::data.myClanData.clanId = clan;
    world.LoadScene("Scenes/MainGame");
    Run(0.3);
    // `*clan` is the first character of the id, which is zero for the empty id, so the duel must
    // be unlocked only in the second pass.
    EXPECT_EQ(Preferences::GetInt("Unlock_HokmDuel") == 1, *clan != 0);
  }
  Clans::data = {};
}

TEST_F(ExperienceTest, NewsOfALevelLieOverNoGame) {
  bool isDone = false;
  GameRewards::instance->IncreaseExp(167, [&] { isDone = true; });
  Ui().table = Ui().gameMode;
  Ui().Sit(Ui().table);
  GiftPanelUIHelper::Init({{GiftRewardType::coin, "50"}}, {});
  Run(9);
  // `IncreaseExp`, which gives the player experience, has called its callback, although the player sits at a table and
  // hasn't seen the award yet.
  EXPECT_TRUE(isDone);
  // Both the news of the level and the gift are held back from the table. After the player leaves
  // it, either of them may open first.
  EXPECT_TRUE(Ui().Topmost() == Ui().gameMode);
  Ui().Leave();
  Run(1.5);
  EXPECT_TRUE(UnlockMapHelper::instance->unlockPanel->IsShown() || GiftPanelUIHelper::IsOpen());
}

TEST_F(ExperienceTest, MapsOfAMissedLevelAreToldOnce) {
  const auto isTold = [] { return UnlockMapHelper::instance->unlockPanel->IsShown(); };
  const auto reachLevel = [this] {
    // The points of a whole level and 20 more fill the current level from any starting point, so
    // this can be called at each level.
    GameRewards::instance->IncreaseExp(ExpManager::CurrentLvl().maxValue + 20, [] {});
    Run(4);
  };
  Ui().OpenPanel(Ui().gameMode);
  reachLevel();
  EXPECT_FALSE(isTold()) << "the player has gone on";
  Preferences::SetInt("rule_ver", GameSettings::RulesVersion());
  // The first start makes up for the window that was missed, and the second must not show it
  // again.
  for (const bool isMissed : {true, false}) {
    world.LoadScene("Scenes/MainGame");
    Run(0.3);
    EXPECT_EQ(isTold(), isMissed);
  }
  // The player reaches the next level while the window with the rewards of the last one is still waiting to open.
  Ui().OpenPanel(Ui().gameMode);
  reachLevel();
  // An optional lets the test end this turn by hand with `reset`, before the scope ends.
  std::optional<WindowTurn> gain(std::in_place, WindowTurn::Rank::Gain);
  Ui().GoToMainMenu();
  reachLevel();
  EXPECT_TRUE(isTold());
  UnlockMapHelper::instance->ClosePanel();
  gain.reset();
  // Whatever waited for the turn could open now. Nothing may, because the player has already
  // closed the window with the news.
  Run(1);
  EXPECT_FALSE(isTold());
}

TEST_F(ExperienceTest, ACallingFriendDoesntWaitForTheNewMapsToBeClosed) {
  const auto isTold = [] { return UnlockMapHelper::instance->unlockPanel->IsShown(); };
  GameRewards::instance->IncreaseExp(ExpManager::CurrentLvl().maxValue + 20, [] {});
  Run(12);
  ASSERT_TRUE(isTold());
  // The turn lasts as long as this object, so the call waits until the end of the test. The window
  // was still open after 12 seconds without it, but closes between 3 and 5 seconds after the call
  // comes.
  const WindowTurn call(WindowTurn::Rank::Call);
  Run(3);
  EXPECT_TRUE(isTold()) << "the player can read it";
  Run(2);
  EXPECT_FALSE(isTold());
}

TEST_F(ExperienceTest, MapsThatAnOlderVersionLeftUntoldAreTold) {
  Economy::SetLevel(5);
  Preferences::SetInt("rule_ver", GameSettings::RulesVersion());
  for (const OfflineMapRecord& map : OfflineMaps::instance->currentOfflineGameModeInfo) {
    if (map->lvlNeed == 5) Preferences::SetInt("Unlock_" + map->id, 2);
  }
  world.LoadScene("Scenes/MainGame");
  Run(0.3);
  EXPECT_TRUE(UnlockMapHelper::instance->unlockPanel->IsShown());
}

TEST_F(ExperienceTest, APageThatOpensMeanwhileLeavesThePlayersPictureInItsSize) {
  const Object& picture = ExpManager::instance->animation->GetObject().Get("avatar");
  const float before = picture.LocalScale().x;
  GameRewards::instance->IncreaseExp(167);
  // Waits up to 4 seconds for the animation to change the picture's size. The assertion after it
  // makes sure that the page really opens in the middle of the animation; otherwise the last check
  // would prove nothing.
  for (int i = 0; i < 200 && picture.LocalScale().x == before; ++i) Run(0.02);
  ASSERT_NE(picture.LocalScale().x, before);
  Ui().OpenPanel(Ui().gameMode);
  Run(1);
  Ui().GoToMainMenu();
  EXPECT_EQ(picture.LocalScale().x, before);
}

// If the game is killed while it adds experience to the player's level, it adds the rest at the next start.
TEST_F(ExperienceTest, NothingIsLostWhenTheGameIsKilled) {
  GameRewards::instance->IncreaseExp(90);
  for (int starts = 0; starts < 5; ++starts) {
    Run(0.2);
    world.LoadScene("Scenes/MainGame");
  }
  Run(2);
  // Five starts interrupt the 90 points, and exactly 90 must arrive: fewer would mean a loss, more
  // that a part was added twice.
  EXPECT_EQ(Standing(), std::pair(1, 90));
}

TEST_F(ExperienceTest, AwardsWaitForEachOther) {
  GameRewards::instance->IncreaseExp(40);
  GameRewards::instance->IncreaseExp(50);
  Run(4);
  EXPECT_EQ(Standing(), std::pair(1, 90));
}

TEST_F(ExperienceTest, AGiftOfExperienceWaitsUntilItsBarIsSeen) {
  Ui().OpenPanel(Ui().gameMode);
  GameRewards::instance->IncreaseExp(40);
  Run(2);
  // This award has no callback, and nothing is stored until the player is back in the menu. The
  // awards with a callback in other tests are finished even while another page is open.
  EXPECT_EQ(Standing(), std::pair(1, 0));
  Ui().GoToMainMenu();
  Run(2);
  EXPECT_EQ(Standing(), std::pair(1, 40));
}

TEST_F(ExperienceTest, NoLevelIsSmallerThanTheOneBefore) {
  EXPECT_GT(LevelAt(1).maxValue, 0);
  EXPECT_TRUE(std::ranges::is_sorted(Levels(), {}, &Experience::maxValue));
}

TEST_F(ExperienceTest, TheLastLevelOnlyFills) {
  const auto& levels = Levels();
  const int last = static_cast<int>(levels.size()) - 1;
  Economy::SetLevel(last);
  Preferences::SetInt("currentexp", levels.back().maxValue - 10);
  ExpManager::instance->XpManagerInit();
  GameRewards::instance->IncreaseExp(100);
  Run(2);
  EXPECT_EQ(Economy::Level(), last);
  // The points may go past the maximum, because they come in steps of 8: the missing 10 take two
  // steps, which is 16.
  EXPECT_GE(Preferences::GetInt("currentexp"), levels.back().maxValue);
  // The rest of the 100 points must not stay behind as experience that is still to be added.
  EXPECT_EQ(ExpManager::Earned(), 0);
  Economy::SetCoin(levels.back().prestigePrice);
  EXPECT_FALSE(ExpManager::instance->PrestigeSubmit()) << "it brings experience";
}

TEST_F(ExperienceTest, PrestigeIsBoughtOnceALevelByWhoCanPay) {
  const int level = 60;
  const int price = LevelAt(level).prestigePrice;
  Economy::SetLevel(level);
  Economy::SetCoin(price - 1);
  ExpManager::instance->PrestigeSubmit();
  EXPECT_EQ(Economy::Coin(), price - 1);
  Ui().GoBack();  // closes the window that leads to the shop
  // Enough for two purchases, so if only one price is taken, the second try was refused for the
  // level and not for lack of coins.
  Economy::SetCoin(2 * price);
  for (int tries = 0; tries < 2; ++tries) ExpManager::instance->PrestigeSubmit();
  Run(2);
  EXPECT_EQ(Economy::Coin(), price);
  EXPECT_EQ(Standing(), std::pair(level, 10));
}

}  // namespace
}  // namespace veloria
