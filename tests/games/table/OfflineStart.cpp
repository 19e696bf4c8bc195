/*
 * Plays offline games from start to result in the main scene and checks the player's coins,
 * counters, panels and saved game. A typical test sets the coins, lets `Map` change the first map
 * of the catalogue and starts a game there with `Begins`, which moves the clock on by a second.
 * `SettleGame` then pays out the result, and `EndGame` leaves the table. Preferences outlast
 * `LoadScene`, so loading the main scene again stands for a restart.
 */
#include "games/table/OfflineStart.h"

#include "ads/VideoAdHelper.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Box.h"
#include "engine/draw/Group.h"
#include "engine/draw/Image.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Text.h"
#include "games/maps/MapCatalogue.h"
#include "games/table/AiPlayers.h"
#include "games/table/GameEndPanel.h"
#include "games/table/LuckyCards.h"
#include "games/table/OfflineGames.h"
#include "games/table/OfflineRoomManager.h"
#include "games/table/OfflineTable.h"
#include "games/table/OfflineUIHelper.h"
#include "models/json/Packing.h"
#include "player/PlayerData.h"
#include "player/UnseenResult.h"
#include "player/cosmetics/AvatarUtil.h"
#include "player/economy/Economy.h"
#include "player/economy/VipManager.h"
#include "services/settings/GameSettings.h"
#include "tests/MainScene.h"
#include "ui/popups/PopupManager.h"

namespace veloria {
namespace {

class OfflineStartTest : public MainScene {
 protected:
  static OfflineStart& Manager() { return *OfflineStart::instance; }
  // Prepares a map for offline games, on which a game costs this fee in coins. Returns the map's number.
  static int Map(int pay, MapType type = MapType::Hokm) {
    // Changes the shared catalogue entry in place. The level it needs and its VIP flag stay as
    // they are, so tests set those separately.
    OfflineGameModeInfo& map = *MapCatalogue::offlineGameModeInfo.at(0);
    map.pay = pay;
    map.reward = 30;
    map.mapType = type;
    return map.index;
  }
  // Tells whether the table is visible one second after the request. A refused game and one that
  // still waits for an answer both give false.
  bool Begins(int map) {
    Manager().StartNewGame(map);
    Run(1);
    return Ui().table && Ui().table->IsShown();
  }
};

// Three starts must be refused: the fee of 101 exceeds the 100 coins, then the map has no game,
// then it needs level 2. At level 1, the 100 coins exactly cover the fee of 100.
TEST_F(OfflineStartTest, TakesTheFeeOnlyForAGameThatBegins) {
  Economy::SetCoin(100);
  EXPECT_FALSE(Begins(Map(101)));
  EXPECT_FALSE(Begins(Map(100, MapType::None)));
  MapCatalogue::offlineGameModeInfo[0]->lvlNeed = 2;
  EXPECT_FALSE(Begins(Map(100)));
  EXPECT_EQ(Economy::Coin(), 100);
  EXPECT_EQ(Preferences::GetInt("losecount"), 0);
  MapCatalogue::offlineGameModeInfo[0]->lvlNeed = 1;
  EXPECT_TRUE(Begins(Map(100)));
  EXPECT_EQ(Economy::Coin(), 0);
}

TEST_F(OfflineStartTest, NobodyAtTheTableHasThePlayersFace) {
  const auto all = static_cast<int>(AiPlayers().size());
  const auto hasFace = [](int player) { return AiPlayers().at(player).avatar == AvatarUtil::GetSelectedAvatar(); };
  Preferences::SetInt("avatarselected", 5);
  ASSERT_EQ(AvatarUtil::GetSelectedAvatar(), Picture::Named("avatars/05"));
  // Asks for as many opponents as there are computer players. The answer is one short, because the
  // one with the player's face is left out.
  const std::vector<int> opponents = OfflineStart::SetPlayerIndexes(all);
  EXPECT_EQ(opponents.size(), AiPlayers().size() - 1);
  EXPECT_TRUE(std::ranges::none_of(opponents, hasFace));
}

TEST_F(OfflineStartTest, WhoeverIsCalledAwayFromTheOfferOfLuckPaysNothingAndStartsAgain) {
  Economy::SetCoin(100);
  Economy::SetLevel(21);
  Preferences::SetInt("show_ads_lucky_counter", 3);
  LuckyCards::instance->Set(false);
  EXPECT_FALSE(Begins(Map(10)));
  const Ref<Object> offer = VideoAdHelper::instance->popUpAdsOfflineGameStartRewardedVideo;
  EXPECT_TRUE(offer->IsShown());
  // Another panel takes the player away before they answer the offer. The start must be given up,
  // and the fee must not have been taken by then.
  Ui().OpenPanel(Ui().gameMode);
  Run(0.1);
  EXPECT_FALSE(Manager().IsStarting());
  EXPECT_EQ(Economy::Coin(), 100);
  Preferences::SetInt("show_ads_lucky_counter", 3);
  EXPECT_FALSE(Begins(Map(10)));
  // Declining the offer lets the waiting game begin without another call of `StartNewGame`. Only
  // now is the fee paid: 100 - 10 = 90.
  PopupManager::instance->OnSubmit(false);
  Run(1);
  EXPECT_TRUE(Ui().table && Ui().table->IsShown());
  EXPECT_EQ(Economy::Coin(), 90);
}

TEST_F(OfflineStartTest, WhoeverWaitsForTheDoorOfAVipMapSeesThatItOpens) {
  Economy::SetCoin(100);
  VipManager::SetVIP(true);
  const int map = Map(10);
  MapCatalogue::offlineGameModeInfo[0]->vip = true;
  Ui().OpenPanel(Ui().gameMode);
  Manager().StartVipNewGame(map);
  // After one second the loading page must still be visible. Checking only the end would miss a
  // table that opens without showing it.
  Run(1);
  EXPECT_TRUE(Ui().IsLoading());
  Run(4);
  EXPECT_FALSE(Ui().IsLoading());
  EXPECT_TRUE(Ui().table && Ui().table->IsShown());
}

// When a game starts, a picture of the chosen table grows until it covers the menu. It must stay invisible until
// everything else is covered: the menu shows the same picture, so the player would see it twice.
TEST_F(OfflineStartTest, TheMapsPictureComesOnceEverythingElseIsCovered) {
  Economy::SetCoin(10);
  Manager().StartNewGame(Map(10));
  const Object& cover = Ui().swapPanel->GetObject();
  const auto opacity = [](const Object& object) {
    const Opacity* own = object.Find<Opacity>();
    return own ? own->value : 1;
  };
  // Stays false if the picture never appears, in which case the check in the loop has tested
  // nothing.
  bool hasCome = false;
  for (int step = 0; !(Ui().table && Ui().table->IsShown()) && step < 100; ++step) {
    world.Step(0.02);
    // The picture is visible only if both the panel and the picture itself have an opacity above
    // 0. From then on the panel must be fully opaque.
    const bool isSeen = cover.IsShown() && opacity(cover) * opacity(cover.Get("enterPlace")) > 0;
    if (isSeen) EXPECT_EQ(opacity(cover), 1);
    hasCome |= isSeen;
  }
  EXPECT_TRUE(hasCome);
}

TEST_F(OfflineStartTest, TheTableLiesOnTheGroundOfItsMap) {
  ASSERT_TRUE(Begins(Map(10)));
  const OfflineGameModeInfo& map = *Manager().currentGameModeInfo;
  EXPECT_TRUE(Ui().bg->IsShown());
  EXPECT_TRUE(Ui().backgroundPattern->picture == map.background);
  EXPECT_TRUE(Ui().backgroundLight->color == map.bgColor);
  Manager().EndGame();
  EXPECT_FALSE(Ui().bg->IsShown());
}

// Checks that nothing on a table moves while a player thinks, because every change makes the device draw the whole
// window again. Only a light runs around the player on turn now and then.
TEST_F(OfflineStartTest, ATableAtWhichNobodyMovesIsStill) {
  for (const MapType game : {MapType::Hokm, MapType::Shelem, MapType::FourBarg, MapType::UNO}) {
    const auto& maps = MapCatalogue::offlineGameModeInfo;
    OfflineGameModeInfo& map = **std::ranges::find(maps, game, [](const auto& one) { return one->mapType; });
    map.lvlNeed = 1;
    Economy::SetCoin(map.pay);
    ASSERT_TRUE(Begins(map.index));
    ASSERT_TRUE(LuckyCards::instance->isLucky) << "as at everybody's first table";
    Run(30);
    // A light below 0 means that none is running around the ring. The clock moves on until this
    // holds for every visible ring, since a running light changes the picture.
    const auto isAtRest = [](const BeadRing* ring) { return !ring->IsShown() || ring->light < 0; };
    while (!std::ranges::all_of(Ui().table->AllBelow<BeadRing>(), isAtRest)) Run(0.05);
    Textures textures;
    Painter before(textures), after(textures);
    // Draws the scene twice, half a second apart, and compares the two lists. The order is
    // collected anew, so that the second drawing shows the scene as it is then.
    DrawOrder order;
    order.Collect(world);
    before.Draw(order, 1);
    Run(0.5);
    order.Collect(world);
    after.Draw(order, 1);
    EXPECT_TRUE(after.List().ChangesSince(before.List()).IsEmpty()) << NameOf(game);
    Preferences::DeleteAll();  // each game begins with a new player, who has no settings
    world.LoadScene("Scenes/MainGame");
    Run(0.1);
  }
}

// The win gives 100 - 10 + 30 = 120 coins and turns the loss count from 1 back to 0. The second
// game costs 10 of those 120 and pays nothing, which leaves 110 coins, one loss and one win.
TEST_F(OfflineStartTest, AWinTakesBackTheLossThatWasCountedAtTheStart) {
  Economy::SetCoin(100);
  for (const bool hasWon : {true, false}) {
    ASSERT_TRUE(Begins(Map(10)));
    EXPECT_EQ(Preferences::GetInt("losecount"), 1);
    Manager().SettleGame(hasWon ? OfflineResult::Outcome::Won : OfflineResult::Outcome::Lost);
    Manager().EndGame();
    EXPECT_EQ(Economy::Coin(), hasWon ? 120 : 110);
    EXPECT_EQ(Preferences::GetInt("losecount"), hasWon ? 0 : 1);
    EXPECT_EQ(Preferences::GetInt("wincount"), 1);
  }
}

TEST_F(OfflineStartTest, ADrawGivesBackTheFeeAndCountsForNobody) {
  Economy::SetCoin(100);
  ASSERT_TRUE(Begins(Map(10)));
  // Returning the fee gives 100 - 10 + 10 = 100. The loss counted at the start must be taken back
  // too, or the sum below would be 1.
  Manager().SettleGame(OfflineResult::Outcome::Draw);
  EXPECT_EQ(Economy::Coin(), 100);
  EXPECT_EQ(Preferences::GetInt("losecount") + Preferences::GetInt("wincount"), 0);
}

TEST_F(OfflineStartTest, ASavedGameStaysWhatItWasWhateverBecomesOfItsMap) {
  Economy::SetCoin(100);
  ASSERT_TRUE(Begins(Map(10)));
  models::OfflineRoomMetaData meta = OfflineRoomManager::GetRoomMetaData().value();
  // Removes the other players from the record, so that new computer players must take their seats.
  meta.playerIndexes.resize(1);
  const models::OfflineRoomRoundData round = OfflineRoomManager::GetRoomRoundData().value();
  OfflineGameModeInfo& map = *MapCatalogue::offlineGameModeInfo.at(0);
  map.pay = 20;
  map.reward = 60;
  // In the first pass the map's fee, prize and target differ from the saved game, in the second
  // its type does too. `Resume` must go by what was saved both times: Hokm, the old target, a fee
  // of 10 and a prize of 30.
  for (const MapType game : {MapType::Hokm, MapType::Shelem}) {
    map.mapType = game;
    map.winCondition = meta.roomCondition + 1;
    ASSERT_TRUE(Manager().Resume(meta, round));
    const OfflineGameModeInfo& resumed = *Manager().currentGameModeInfo;
    EXPECT_EQ(resumed.mapType, MapType::Hokm);
    EXPECT_EQ(resumed.winCondition, meta.roomCondition);
    EXPECT_EQ(OfflineGames::TableOf(MapType::Hokm, *Manager().tables).View().SeatCount(), 4);
    EXPECT_EQ(std::pair(resumed.pay, resumed.reward), std::pair(10, 30)) << "as the player was promised";
  }
  Preferences::Delete("offline_rejoin_reward");
  ASSERT_TRUE(Manager().Resume(meta, round));
  EXPECT_EQ(Manager().currentGameModeInfo->reward, 20) << "a former version didn't keep the prize";
}

TEST_F(OfflineStartTest, AGameTravelsWithThePlayersRecordToADeviceThatMayHaveOneOfItsOwn) {
  const auto saved = [] { return models::Serialize(OfflineRoomManager::GetRoomRoundData().value()); };
  std::string round, record;
  // In the first pass the game's file is deleted once the player's record has been copied, so the
  // round can only come back from that record. In the second pass the device has a game of its
  // own, which the recorded one must replace.
  for (const bool hasOwnGame : {false, true}) {
    Economy::SetCoin(100);
    ASSERT_TRUE(Begins(Map(10)));
    if (!hasOwnGame) {
      round = saved();
      record = Preferences::GetString("savedata");
      std::filesystem::remove(Application::DataFolder() + "/offline-game");
    }
    Preferences::DeleteAll();
    PlayerData::InitialPrefsFromJson(record);
    ASSERT_TRUE(OfflineUIHelper::CanRejoin());
    EXPECT_EQ(saved(), round);
  }
  // Giving up the game must also remove it from `savedata`, since loading that record can restore
  // a game without its file.
  OfflineRoomManager::ResetRejoinProperties();
  PlayerData::InitialPrefsFromJson(Preferences::GetString("savedata"));
  EXPECT_FALSE(OfflineUIHelper::CanRejoin()) << "it would be won twice";
}

TEST_F(OfflineStartTest, WhoeverGoesOnFromAnAdvertToTheMenuHasLeftTheTable) {
  Economy::SetCoin(100);
  ASSERT_TRUE(Begins(Map(10)));
  LuckyCards::instance->Set(true);
  Manager().SettleGame(OfflineResult::Outcome::Won);
  // Opens a page over the table twice. Closing the first one brings the table back, but going from
  // the second one to the menu must clear the unseen result and the luck as well.
  Ui().AllowOnePage();
  Ui().OpenPanel(Ui().setting);
  EXPECT_FALSE(Ui().bg->IsActive()) << "the table's ground would cover a city";
  Ui().ClosePanel(Ui().setting);
  EXPECT_TRUE(Ui().bg->IsActive() && Ui().table->IsActive());
  Ui().AllowOnePage();
  Ui().OpenPanel(Ui().setting);
  Ui().GoToMainMenu();
  Run(0.1);
  EXPECT_FALSE(UnseenResult::Exists()) << "the menu shows what the player has won";
  EXPECT_FALSE(LuckyCards::instance->isLuckyMan) << "the next game would cost another card";
}

// A player's first game leads to the second level, whether they win or lose. If the game is killed before the player
// has seen the result, it is shown once, at the next start, without giving the coins and the experience a second time.
TEST_F(OfflineStartTest, AnUnseenResultIsShownOnceAfterARestart) {
  Economy::SetCoin(100);
  Preferences::SetInt("rule_ver", GameSettings::RulesVersion());
  for (const bool hasWon : {false, true}) {
    ASSERT_TRUE(Begins(Map(10)));
    Manager().SettleGame(OfflineResult::OutcomeFor(hasWon ? 0 : 1), std::array{hasWon ? 7 : 4, 5});
    // The map's prize changes after the settlement. The panel must still show the 30 that was
    // paid, not 999.
    MapCatalogue::offlineGameModeInfo[0]->reward = 999;
    const int coins = Economy::Coin();
    // Each pass is a restart: the first must show the panel, the second must not, and neither may
    // change the coins. The level stays at 2 even after the second game.
    for (const bool isFirstStart : {true, false}) {
      world.LoadScene("Scenes/MainGame");
      Run(3);
      Object& panel = *Ui().panels.at(hasWon ? Panel::Win : Panel::Lose);
      ASSERT_EQ(panel.IsShown(), isFirstStart);
      if (isFirstStart) {
        EXPECT_EQ(panel.Get("ours").Get<Text>().text, hasWon ? "7" : "4");
        if (hasWon) EXPECT_EQ(panel.Get("coins/number").Get<Text>().text, "+30");
        panel.Get<GameEndPanel>().GoToMenu();
        Run(8);
      }
      EXPECT_EQ(Economy::Coin(), coins);
      EXPECT_EQ(Economy::Level(), 2);
    }
  }
}

TEST_F(OfflineStartTest, WhoeverPlaysAgainMeetsTheSameInTheSameSeatsAlsoAfterARestart) {
  Economy::SetCoin(100);
  Preferences::SetInt("rule_ver", GameSettings::RulesVersion());
  const auto company = [] { return OfflineRoomManager::GetRoomMetaData().value().playerIndexes; };
  ASSERT_TRUE(Begins(Map(10)));
  const auto first = company();
  Manager().SettleGame(OfflineResult::Outcome::Won, std::array{7, 5});
  // Empties the saved room, so that the players and their seats can't be taken from it after the
  // restart.
  OfflineRoomManager::SetRoomMetaData({});
  world.LoadScene("Scenes/MainGame");
  Run(3);
  Ui().panels.at(Panel::Win)->Get<GameEndPanel>().PlayAgain();
  Run(12);
  EXPECT_EQ(company(), first);
}

TEST_F(OfflineStartTest, AResultThatThePlayerLeavesDoesntOpenOverTheNextGame) {
  Economy::SetCoin(100);
  ASSERT_TRUE(Begins(Map(10, MapType::Shelem)));
  Manager().SettleGame(OfflineResult::Outcome::Won, std::array{310, 20});
  world.LoadScene("Scenes/MainGame");
  Run(1);
  // Looked up after loading, since the table belongs to the new scene. The player leaves while
  // this score is visible, before a result panel has followed it.
  const Object& score = OfflineGames::TableOf(MapType::Shelem, *Manager().tables).GetObject().Get("endGamePanel");
  while (!score.IsShown()) Run(0.1);
  Manager().EndGame();
  Run(0.5);
  ASSERT_TRUE(Begins(Map(10)));
  Run(5);
  for (const auto result : {Panel::Win, Panel::Lose}) EXPECT_FALSE(Ui().panels.at(result)->IsShown());
}

}  // namespace
}  // namespace veloria
