/*
 * Shows the panels that end a game, for a win and for a loss, and checks what their labels, bars
 * and sounds tell the player. WinGame and LoseGame fill a panel from bare numbers, and a test that
 * needs the points to count for the level grants them through GameRewards. Many tests run the
 * scene before they read a label, because the numbers count up. The last test seats six players at
 * a real table to measure how their names fit.
 */
#include "games/table/GameEndPanel.h"

#include "engine/draw/Text.h"
#include "engine/ui/Bar.h"
#include "engine/ui/Translation.h"
#include "games/maps/MapCatalogue.h"
#include "games/progression/ExpManager.h"
#include "games/progression/GameRewards.h"
#include "games/table/OfflineStart.h"
#include "games/table/Player.h"
#include "games/table/TableView.h"
#include "player/economy/Economy.h"
#include "player/economy/VipManager.h"
#include "rooms/lobby/UnlockMapHelper.h"
#include "tests/MainScene.h"
#include "ui/sound/AudioManager.h"

namespace veloria {
namespace {

class GameEndPanelTest : public MainScene {
 protected:
  static Object& Win() { return *Ui().panels.at(Panel::Win); }
  // Wins an offline game without a prize, whose fee was 500 coins.
  static GameEndPanel& WinOffline(int exp) {
    // Names for the bare bools of WinGame, whose order the compiler can't check.
    constexpr bool onlineMode = false, isDraw = false, isTicketFee = false;
    return GameEndPanel::WinGame(0, 500, 0, exp, onlineMode, isDraw, isTicketFee, 0);
  }
  static std::string TextOf(Object& panel, const char* path) { return panel.Get(path).Get<Text>().text; }
};

TEST_F(GameEndPanelTest, VictoryAndDefeatAreHeard) {
  const auto sources = AudioManager::instance->GetObject().AllBelow<AudioSource>();
  for (const bool isWon : {true, false}) {
    // Silence first, or the sound of the victory could still be playing when the defeat is
    // checked.
    for (AudioSource* const source : sources) source->Stop();
    isWon ? WinOffline(50) : GameEndPanel::LoseGame(5);
    EXPECT_TRUE(std::ranges::any_of(sources, &AudioSource::IsPlaying));
  }
}

TEST_F(GameEndPanelTest, AWinCountsUpAndTellsWhatVipAdds) {
  Preferences::SetInt("VIP", 1);
  WinOffline(50);
  Run(0.4);
  // The label begins with a plus sign, which stoi accepts. A value between 5 and 45 means that the
  // count is still under way.
  const int halfway = std::stoi(TextOf(Win(), "exp/number"));
  EXPECT_TRUE(halfway > 5 && halfway < 45) << halfway;
  Run(2);
  EXPECT_EQ(TextOf(Win(), "exp/number"), "+50");
  EXPECT_EQ(TextOf(Win(), "coins/number"), "+0");
  // A tenth of the fee of 500, since the prize is 0.
  EXPECT_EQ(TextOf(Win(), "coins/vip/label"), "VIP +50") << "of the fee when there is no prize";
  EXPECT_EQ(TextOf(Win(), "level/progress"), "60 / 150");
  EXPECT_FALSE(Win().Get("cups").IsShown());
  EXPECT_EQ(Ui().Topmost().Get(), &Win());
}

TEST_F(GameEndPanelTest, TheLevelsPointsAreDarkWhereTheyLieOnGold) {
  GameRewards::instance->IncreaseExp(10);
  Run(6);
  // In Persian the bar begins on the right.
  for (const int gained : {40, 60, 130}) {
    WinOffline(gained);
    Run(2);
    Object& label = Win().Get("level/progress");
    const Rect room = label.LocalRect();
    const Text::Ground& gold = label.Get<Text>().ground;
    // The 10 old points lie on the right, and the gold follows to their left: 60 gained take 60 /
    // 150, or 0.4 of the width. The old part is the same in each pass, because showing a win adds
    // no points to the level.
    EXPECT_NEAR((room.x + room.width - gold.right) / room.width, 10 / 150.0, 0.01) << gained;
    EXPECT_NEAR((gold.right - gold.left) / room.width, gained / 150.0, 0.01) << gained;
  }
}

TEST_F(GameEndPanelTest, ABigWinTellsTheLastLevelThatItReaches) {
  const int level = Economy::Level();
  // Twice the points of this level and the next, so that the win passes through more than one
  // level.
  const int gained = 2 * (LevelAt(level).maxValue + LevelAt(level + 1).maxValue);
  WinOffline(gained);
  Run(4);
  const std::string told = TextOf(Win(), "level/reachedText");
  // Now the points are really granted, so that the level reached can be compared with the one that
  // the panel foretold.
  GameRewards::instance->IncreaseExp(gained);
  Ui().GoToMainMenu();
  // Leaves time for the new levels, and closes the panels that they can open, before the level is
  // read.
  for (int i = 0; i < 10; ++i) {
    Run(6);
    UnlockMapHelper::instance->ClosePanel();
  }
  ASSERT_GT(Economy::Level(), level + 1);
  EXPECT_EQ(told, "به سطح " + std::to_string(Economy::Level()) + " رسیدید!");
}

TEST_F(GameEndPanelTest, TheLevelOfTheWheelIsWorthWaitingFor) {
  Economy::SetLevel(2);
  GameEndPanel::LoseGame(5);
  EXPECT_TRUE(TextOf(*Ui().panels.at(Panel::Lose), "level/missing").ends_with("، گردونهٔ روزانه"));
}

TEST_F(GameEndPanelTest, WhoeverReachesALevelReadsWhatTheNextOneBrings) {
  WinOffline(160);
  Run(2);
  // Level 1 takes 150 points, so 160 reach level 2, and the panel goes on to promise level 3.
  EXPECT_EQ(TextOf(Win(), "level/reachedText"), "به سطح 2 رسیدید!");
  const std::string promise = TextOf(Win(), "level/progress");
  EXPECT_TRUE(promise.starts_with("سطح 3 ") &&
              promise.ends_with(" و گردونهٔ روزانه را باز می‌کند"))
      << promise;
  EXPECT_EQ(Win().Get("level/before").Get<Bar>().Value(), 0) << "all of the bar is gold below the words";
  // One below the last level, which the million points then reach; with nothing left to promise,
  // the label returns to plain numbers.
  Economy::SetLevel(static_cast<int>(Levels().size()) - 2);
  WinOffline(1'000'000);
  Run(2);
  EXPECT_TRUE(TextOf(Win(), "level/progress").find(" / ") != std::string::npos) << "there is no further level";
}

TEST_F(GameEndPanelTest, NoLevelIsPromisedAfterTheLast) {
  Economy::SetLevel(static_cast<int>(Levels().size()) - 1);
  WinOffline(50);
  EXPECT_EQ(TextOf(Win(), "level/missing"), "بالاترین سطح");
}

TEST_F(GameEndPanelTest, WhoeverCantPayForAnotherGameGoesToTheMenu) {
  for (const int missing : {0, 1}) {
    GameEndPanel& panel = GameEndPanel::LoseGame(5);
    // A fee equal to the coins of the moment can still be paid, but one coin more can't.
    panel.ShowFee(Economy::Coin() + missing, true);
    panel.PlayAgain();
    EXPECT_EQ(panel.answer, missing > 0 ? GameEndPanel::Answer::Menu : GameEndPanel::Answer::Again);
  }
}

TEST_F(GameEndPanelTest, OnlineCoinsHaveNoVipPartAndADrawIsNoVictory) {
  Preferences::SetInt("VIP", 1);
  constexpr bool onlineMode = true, isDraw = true, isTicketFee = false;
  GameEndPanel::WinGame(100, 50, 3, 5, onlineMode, isDraw, isTicketFee, 4);
  Run(1);
  EXPECT_FALSE(Win().Get("coins/vip").IsShown());
  EXPECT_EQ(TextOf(Win(), "title"), "مساوی شد");
  EXPECT_FALSE(Win().Get("party").IsShown());
  EXPECT_EQ(TextOf(Win(), "piggyTickets/number"), "+4");
}

TEST_F(GameEndPanelTest, WhatAWinPaysHasItsOwnNameWhateverTheLastOnePaid) {
  // Tickets come first, so a caption left over from them would show up in the second pass.
  for (const auto& [paysTickets, name] : {std::pair(true, "Tickets"), {false, "Coins"}}) {
    constexpr bool onlineMode = true, isDraw = false;
    GameEndPanel::WinGame(100, 50, 0, 0, onlineMode, isDraw, paysTickets, 0);
    std::vector<std::string> shown;
    for (const Object* box : Win().Get("prizes").Children()) {
      if (box->IsShown()) shown.push_back(box->Get("caption").Get<Translation>().en);
    }
    EXPECT_THAT(shown, testing::ElementsAre(name));
  }
}

TEST_F(GameEndPanelTest, ALossShowsOnlyWhatItBrought) {
  for (const int exp : {0, 5}) {
    GameEndPanel::LoseGame(exp);
    Object& panel = *Ui().panels.at(Panel::Lose);
    EXPECT_EQ(panel.Get("exp").IsShown(), exp > 0);
    // Without points there is nothing for this title to stand above.
    EXPECT_EQ(panel.Get("rewardsTitle").IsShown(), exp > 0);
    EXPECT_FALSE(panel.Get("coins").IsShown());
  }
}

TEST_F(GameEndPanelTest, NamesKeepOneSizeAndStandApart) {
  OfflineGameModeInfo& map = *MapCatalogue::offlineGameModeInfo.at(0);
  map.pay = 0;
  map.mapType = MapType::UNO;
  map.playersCount = 6;
  OfflineStart::instance->StartNewGame(map.index);
  Run(1);
  TableView& table = Ui().table->Get<TableView>();
  const std::string newcomer = "Guest1599", endless = "Shahrbanoo_Mohammadzadeh_Khorasani";
  const std::pair<std::array<std::string, 6>, bool> cases[] = {
      {{newcomer, "Dara", "Ali", "Sara", "Reza", "Ziba"}, true},
      {{"Ziba", "Dara", endless, "Sara", "Reza", newcomer}, true},
      {{newcomer, newcomer, newcomer, newcomer, newcomer, newcomer}, false},
      {{endless, endless, newcomer, endless, endless, endless}, false},
      // With the score between the teams, two long names in the middle share the room below it.
      {{"Dara", "Farhad-Mehraein", "Alexandria_Montgom", "Shirin_Sepehri_1998", "Sara", "Reza"}, false}};
  for (const auto& [names, isLarge] : cases) {
    SCOPED_TRACE(names[0]);
    // Only the last row begins with Dara, so it alone is shown with a score.
    const auto points = names[0] == "Dara" ? std::optional(std::array{7, 4}) : std::nullopt;
    for (std::size_t i = 0; i < 6; ++i) table.Seat(table.Seats().at(i)).name = names[i];
    GameEndPanel& panel = GameEndPanel::LoseGame(5);
    panel.ShowPlayers(table, points, 0);
    Run(0.1);
    const float size = panel.GetObject().Get("player01/player").Get<Text>().fontSize;
    // Names with room enough stand at 20; crowded ones may shrink, but not below 16.
    EXPECT_TRUE(isLarge ? size == 20 : size >= 16) << size;
    std::vector<std::pair<float, float>> places;
    for (int i = 1; i <= 6; ++i) {
      const Text& name = panel.GetObject().Get("player0" + std::to_string(i) + "/player").Get<Text>();
      EXPECT_EQ(name.fontSize, size);
      const Rect room = name.GetObject().WorldRect();
      // The part of the label that the name fills, measured from the middle: a room of 100 from x
      // = 0 and a name 60 wide give 20 to 80. A name wider than its room counts as the whole room.
      const float wide = std::min(room.width, name.PreferredWidth());
      const float middle = room.x + room.width / 2;
      places.emplace_back(middle - wide / 2, middle + wide / 2);
    }
    std::ranges::sort(places);
    // In order of their left edges, neighbours must stay more than 8 apart.
    for (std::size_t i = 1; i < places.size(); ++i) EXPECT_GT(places[i].first, places[i - 1].second + 8);
  }
}

}  // namespace
}  // namespace veloria
