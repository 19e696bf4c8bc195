/*
 * Shows and hides tiles in the main menu's row and compares their places with exact numbers. A
 * test changes the row with Show, Hide or Close, and Seen then lets half a second pass and lists
 * the tiles as "name distance width". The numbers follow from a view that is 720 wide: two to four
 * tiles share 680 of it with gaps of 16, while five keep a width of 152 with gaps of 10 and run
 * past its edge. Offers appear only from the second level on, so the tests that need them set the
 * level first.
 */
#include "ui/menu/MenuSigns.h"

#include "engine/draw/Text.h"
#include "engine/ui/Button.h"
#include "player/economy/Economy.h"
#include "services/settings/Configuration.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Tests of the row of buttons in the main menu. They only use buttons that are visible even without a connection to the
// server.
class SignsTest : public MainScene {
 protected:
  // Lists the visible buttons in reading order, each with its distance from the beginning of the row and its width.
  std::vector<std::string> Seen() {
    // Tiles take some time to reach their places, so a list made at once would catch them on their
    // way.
    Run(0.5);
    std::map<float, std::string> seen;
    for (Object* sign : MenuSigns::instance->content->Children()) {
      if (!sign->IsActive() || !sign->Find<MenuSign>()) continue;
      const Rect tile = sign->WorldRect();
      // The row runs from right to left, and x = 0 is the middle of the view, so its right edge is
      // at 360. A tile with x = 8 and a width of 332 begins at 360 - 8 - 332 = 20. As the key of
      // the map, this distance also sorts the tiles.
      const float from = 360 - tile.x - tile.width;
      seen[from] = sign->name + " " + std::to_string(std::lround(from)) + " " + std::to_string(std::lround(tile.width));
    }
    std::vector<std::string> tiles;
    for (const auto& [from, tile] : seen) tiles.push_back(tile);
    return tiles;
  }
  float FootOfTheWays() { return Ui().mainMenu->Get("ways").WorldRect().y; }

  MenuSigns& signs = *MenuSigns::instance;
};

// A single tile is as wide as one of two and stands in the middle: 194 + 332 / 2 = 360. Three
// tiles get (680 - 2 * 16) / 3 = 216 each, and four get (680 - 3 * 16) / 4 = 158. Five would get
// only 123, so they stay at 152 and the last one ends at 668 + 152 = 820, outside the view.
TEST_F(SignsTest, ShareTheRowUntilItScrolls) {
  EXPECT_THAT(Seen(), IsEmpty());
  const float foot = FootOfTheWays();
  signs.Show("piggyBank");
  EXPECT_THAT(Seen(), ElementsAre("piggyBank 194 332"));
  EXPECT_EQ(FootOfTheWays(), foot + 214);
  signs.Show("luckyWheel");
  signs.Show("invitation");
  EXPECT_THAT(Seen(), ElementsAre("luckyWheel 20 216", "piggyBank 252 216", "invitation 484 216"));
  signs.Show("dailyReward");
  signs.Show("city");
  EXPECT_THAT(Seen(), ElementsAre("dailyReward 20 152", "luckyWheel 182 152", "piggyBank 344 152", "invitation 506 152",
                                  "city 668 152"));
  signs.Hide("piggyBank");
  EXPECT_THAT(Seen(), ElementsAre("dailyReward 20 158", "luckyWheel 194 158", "invitation 368 158", "city 542 158"));
}

TEST_F(SignsTest, ALongRowBeginsAtItsBeginningHoweverLateItsTilesAre) {
  Economy::SetLevel(2);
  for (const bool isTouched : {false, true}) {
    for (const double late : {0.0, 0.1, 0.3, 0.55, 0.8, 1.1, 1.4, 2.0}) {
      world.LoadScene("Scenes/MainGame");
      Run(0.1);
      // The scene was loaded again, so the row must be fetched again: signs still refers to the
      // one from when the fixture was made.
      MenuSigns& row = *MenuSigns::instance;
      for (const char* name : {"luckyWheel", "piggyBank", "advert", "invitation", "city"}) row.Show(name);
      Run(late);
      // A touch that drags nothing must not count as scrolling, or the late first tile would
      // appear outside the view.
      if (isTouched) row.OnPotentialDrag({});
      row.Show("dailyReward", SignState::Ready());
      Run(1.5);
      EXPECT_EQ(Seen().front(), "dailyReward 20 152") << late << " s, touched: " << isTouched;
    }
  }
}

TEST_F(SignsTest, ALongRowStaysWhereThePlayerLeavesItAndShowsAPrizeItsWay) {
  for (const char* name : {"dailyReward", "luckyWheel", "piggyBank", "invitation", "city"}) signs.Show(name);
  Run(2);
  const auto isInView = [&](const char* name) {
    // The whole tile must be visible. At rest "city" has x = 360 - 668 - 152 = -460, which is less
    // than -360, so it is not in view until the row scrolls.
    const Rect tile = signs.content->Get(name).WorldRect();
    return tile.x >= -360 && tile.x + tile.width <= 360;
  };
  signs.Reveal("city");
  Run(0.5);
  EXPECT_TRUE(isInView("city")) << "a prize flies there";
  Run(4);
  EXPECT_TRUE(isInView("dailyReward"));
  signs.OnWheel({.delta = {0, -9}});
  Run(1);
  // A change in the row must not pull it back to its beginning once the player has scrolled it.
  signs.Hide("piggyBank");
  signs.Show("piggyBank");
  Run(1);
  EXPECT_FALSE(isInView("dailyReward"));
}

TEST_F(SignsTest, ALongRowBeginsAtItsBeginningForWhoeverComesBack) {
  for (const char* name : {"dailyReward", "luckyWheel", "piggyBank", "invitation", "city"}) signs.Show(name);
  Ui().OpenPanel(Ui().gameMode);
  Run(1);
  Ui().GoToMainMenu();
  EXPECT_EQ(Seen().front(), "dailyReward 20 152");
}

TEST_F(SignsTest, TheFirstTileMovesNothing) {
  // Read before a frame has run, unlike in ShareTheRowUntilItScrolls, where the row has been empty
  // for half a second and its first tile then moves the ways by 214. A tile that comes early finds
  // its place still kept.
  const float foot = FootOfTheWays();
  Run(0.1);
  signs.Show("piggyBank");
  Run(0.1);
  EXPECT_EQ(FootOfTheWays(), foot);
  Run(0.5);
  EXPECT_EQ(FootOfTheWays(), foot);
}

TEST_F(SignsTest, AWideWindowHasThemInItsMiddle) {
  for (const char* name : {"dailyReward", "luckyWheel", "piggyBank", "invitation", "city"}) signs.Show(name);
  // The five tiles need 5 * 152 + 4 * 10 = 800, which now fits. They reach from -40 to 760, so
  // their middle is at 360.
  World::Get().view.x = 2276;
  EXPECT_THAT(Seen(), ElementsAre("dailyReward -40 152", "luckyWheel 122 152", "piggyBank 284 152",
                                  "invitation 446 152", "city 608 152"));
}

TEST_F(SignsTest, WhatIsReadyComesFirst) {
  signs.Show("dailyReward", {.look = SignState::Look::Closed});
  // Being ready outweighs the usual order, in which "dailyReward" comes first. That order decides
  // again as soon as both are ready.
  signs.Show("invitation", {{.fa = "2 جایزه", .en = "2 rewards"}, SignState::Look::Ready});
  EXPECT_THAT(Seen(), ElementsAre("invitation 20 332", "dailyReward 368 332"));
  signs.Show("dailyReward", SignState::Ready());
  EXPECT_THAT(Seen(), ElementsAre("dailyReward 20 332", "invitation 368 332"));
}

TEST_F(SignsTest, ATapOnItsWayFollowsItsTile) {
  signs.Show("luckyWheel");
  signs.Show("invitation");
  Run(1);
  const Rect place = signs.content->Get("luckyWheel").WorldRect();
  int spins = 0, gifts = 0;
  signs.content->Get("luckyWheel").Get<Button>().tap.Add([&] { ++spins; });
  signs.content->Get("dailyReward").Get<Button>().tap.Add([&] { ++gifts; });
  signs.Show("dailyReward", SignState::Ready());
  Run(0.1);
  for (const auto kind : {RawInput::Kind::PointerDown, RawInput::Kind::PointerUp}) {
    // The middle of the old place is 20 + 332 / 2 = 186 from the edge. Once the three tiles rest,
    // "dailyReward" covers 20 to 236 and would get this tap, but 0.1 seconds after the change
    // "luckyWheel" must still get it.
    input.Add({.kind = kind, .position = place.Center()});
    Run(0.02);
  }
  EXPECT_EQ(gifts, 0);
  EXPECT_EQ(spins, 1);
}

TEST_F(SignsTest, OffersShareOnePlaceAndWaitForTheSecondLevel) {
  signs.Show("advert");
  signs.Show("specialOffer");
  EXPECT_THAT(Seen(), ElementsAre());
  Economy::SetLevel(2);
  // The row looks at the level again when it is enabled. It remembers both offers from before, so
  // they need no second Show.
  signs.OnEnable();
  EXPECT_THAT(Seen(), ElementsAre("specialOffer 194 332"));
  signs.Show("welcomeOffer");
  EXPECT_THAT(Seen(), ElementsAre("welcomeOffer 194 332"));
  signs.Hide("welcomeOffer");
  signs.Hide("specialOffer");
  EXPECT_THAT(Seen(), ElementsAre("advert 194 332"));
}

TEST_F(SignsTest, FollowTheirClock) {
  int left = 9;
  // Show calls the function at once, which gives "9", and then it is called once a second: two
  // seconds later it has given "8" and "7". It refers to a local variable, so the tile is hidden
  // before the test ends.
  signs.Show("city", {}, [&] { return Words::Same(std::to_string(left--)); });
  const Text& clock = signs.content->Get("city/closed/label").Get<Text>();
  EXPECT_EQ(clock.text, "9");
  Run(2);
  EXPECT_EQ(clock.text, "7");
  signs.Hide("city");
}

TEST_F(SignsTest, WhatIsTakenSaysWhenItOpensAgain) {
  constexpr double hour = 3600;
  const DateTime evening = DateTime::FromLocal(2026, 5, 1, 20);
  const Text& words = signs.content->Get("dailyReward/closed/label").Get<Text>();
  Configuration::SetServerTime(evening);
  signs.Close("dailyReward", evening.Plus(24 * hour), [] {});
  EXPECT_EQ(words.text, "فردا");
  // It is now 01:00 on the next day, so the same opening time is no longer "tomorrow" but "at
  // 20:00" today. The words change with the next tick of the clock, within a second.
  Configuration::SetServerTime(evening.Plus(5 * hour));
  Run(1.1);
  EXPECT_EQ(words.text, "ساعت 20:00");
  signs.Close("dailyReward", evening.Plus(5 * hour + 3), [&] { signs.Show("dailyReward", SignState::Ready()); });
  Run(3);
  EXPECT_TRUE(signs.content->Get("dailyReward/ready").IsActive());
}

}  // namespace
}  // namespace veloria
