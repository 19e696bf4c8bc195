/*
 * Plays offline games through the running main scene: a start is refused or takes the fee,
 * settling pays the result, and ending clears the ground behind the table. The tests reshape the
 * first map entry, then read coins, saved counters and the interface, so they keep to the order
 * start, settle, end.
 */
#include "games/cardtable/OfflineStart.h"

#include "engine/draw/Box.h"
#include "engine/draw/Image.h"
#include "games/cardtable/Card.h"
#include "games/cardtable/OfflineRoomManager.h"
#include "games/cardtable/Player.h"
#include "tests/ui/MainScene.h"

namespace veloria {
namespace {

class OfflineStartTest : public MainScene {
 protected:
  static GameManager& Manager() { return *GameManager::instance; }
  // A map that every player may enter, for these coins.
  static int Map(int pay, MapType type = MapType::Hokm) {
    // Overwrites the shared first entry but leaves its lvlNeed as the test last set it.
    OfflineGameModeInfo& map = *Ui().offlineGameModeInfo.at(0);
    map.pay = pay;
    map.reward = 30;
    map.mapType = type;
    return map.index;
  }
  bool Begins(int map) {
    Manager().StartNewGAme(map);
    Run(1);
    return Ui().table->IsShown();
  }
};

TEST_F(OfflineStartTest, TakesTheFeeOnlyForAGameThatBegins) {
  Manager().SetCoin(100);
  // Here the fee is one coin above the balance; the next two starts could be paid for, and fail on
  // the map type and then on the level.
  EXPECT_FALSE(Begins(Map(101)));
  EXPECT_FALSE(Begins(Map(100, MapType::None)));
  Ui().offlineGameModeInfo[0]->lvlNeed = 2;
  EXPECT_FALSE(Begins(Map(100)));
  EXPECT_EQ(Manager().Coin(), 100);
  EXPECT_EQ(Preferences::GetInt("losecount"), 0);
  Ui().offlineGameModeInfo[0]->lvlNeed = 1;
  EXPECT_TRUE(Begins(Map(100)));
  EXPECT_EQ(Manager().Coin(), 0);
}

TEST_F(OfflineStartTest, TheTableLiesOnTheGroundOfItsMap) {
  ASSERT_TRUE(Begins(Map(10)));
  const OfflineGameModeInfo& map = *Manager().currentGameModeInfo;
  EXPECT_TRUE(Ui().bg->IsShown());
  EXPECT_TRUE(Ui().bgPattern->picture == map.background);
  EXPECT_TRUE(Ui().bgLight->color == map.bgColor);
  Manager().EndGame();
  EXPECT_FALSE(Ui().bg->IsShown());
}

TEST_F(OfflineStartTest, AWinTakesBackTheLossThatWasCountedAtTheStart) {
  Manager().SetCoin(100);
  for (const bool hasWon : {true, false}) {
    ASSERT_TRUE(Begins(Map(10)));
    EXPECT_EQ(Preferences::GetInt("losecount"), 1);
    Manager().SettleGame(hasWon);
    Manager().EndGame();
    // The win gives 100 - 10 + 30 = 120; the second game starts from that and is lost, so 120 - 10
    // = 110.
    EXPECT_EQ(Manager().Coin(), hasWon ? 120 : 110);
    EXPECT_EQ(Preferences::GetInt("losecount"), hasWon ? 0 : 1);
    EXPECT_EQ(Preferences::GetInt("wincount"), 1);
  }
}

// The first game of all leads to the second level, whoever wins it. Killed before its result was seen, it does so at
// the next start, and once.
TEST_F(OfflineStartTest, ExperienceIsGainedOnceAlsoAfterARestart) {
  // EndGame is not called, so the reload meets a game that is settled but not ended. The second
  // pass expects the same values, which a repeated gain would change.
  ASSERT_TRUE(Begins(Map(0)));
  Manager().SettleGame(false);
  for (int starts = 0; starts < 2; ++starts) {
    world.LoadScene("Scenes/MainGame");
    Run(8);
    EXPECT_EQ(Manager().Level(), 2);
    EXPECT_EQ(Preferences::GetInt("currentexp"), 1);
  }
}

}  // namespace
}  // namespace veloria
