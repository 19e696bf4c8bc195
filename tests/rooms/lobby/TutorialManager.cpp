/*
 * Plays through the pages that explain the rules of a game by tapping their buttons, and counts
 * the taps to learn how many pages there are. A game may only begin through the callback given to
 * ShowTutorial(), which raises `begun`.
 */
#include "rooms/lobby/TutorialManager.h"

#include "engine/ui/Button.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

class TutorialManagerTest : public MainScene {
 protected:
  static Object& Page() { return *TutorialManager::instance->tutorialStep; }
  static void Tap(const char* key) { Page().Get(key).Get<Button>().OnTap({}); }
  // Taps the button again and again while it is shown, and returns how often.
  static int TapAll(const char* key) {
    int taps = 0;
    // The page is checked before its button, since a tap may close the whole page and not just
    // hide the button.
    for (; Page().IsShown() && Page().Get(key).IsShown(); ++taps) Tap(key);
    return taps;
  }
};

TEST_F(TutorialManagerTest, NewcomersMayBeginBeforeTheyHaveReadEverything) {
  TutorialManager& rules = *TutorialManager::instance;
  int begun = 0;
  const auto offer = [&](MapType game) {
    // Counts each call, whatever value the callback gets.
    rules.ShowTutorial(game, [&](bool) { ++begun; });
    rules.popupTutorial->Get("show").Get<Button>().OnTap({});
  };
  offer(MapType::Hokm);
  EXPECT_EQ(TapAll("next"), 3);
  // One step back must need exactly one step forward again.
  Tap("earlier");
  EXPECT_EQ(TapAll("next"), 1) << "whoever may begin can still look at the page before";
  EXPECT_EQ(TapAll("more"), 3);
  Tap("previousButton");
  EXPECT_TRUE(Page().Get("more").IsShown());
  EXPECT_EQ(begun, 0);
  Tap("begin");
  EXPECT_EQ(begun, 1);
  EXPECT_FALSE(Page().IsShown());

  offer(MapType::FourBarg);
  EXPECT_EQ(TapAll("next"), 6) << "the rules of Four Stones have to be read to the end";
  Tap("begin");
  EXPECT_EQ(begun, 2);

  // No callback is passed here, so `begun` has to stay at 2.
  rules.StartTutorial(MapType::Hokm, false);
  EXPECT_EQ(TapAll("next"), 7) << "whoever only reads the rules begins no game";
  EXPECT_EQ(begun, 2);
}

}  // namespace
}  // namespace veloria
