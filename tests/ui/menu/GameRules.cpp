/*
 * Opens the rules of the game in the main scene and reads them in both languages. It also shows
 * that a stored room id puts off the question about the rules until it is deleted.
 */
#include "engine/draw/Text.h"
#include "engine/ui/Language.h"
#include "player/economy/Economy.h"
#include "tests/MainScene.h"
#include "ui/menu/GameRulesManager.h"

#include <thread>

namespace veloria {
namespace {

TEST_F(MainScene, RulesCanBeReadWithoutServices) {
  GameRulesManager& rules = *GameRulesManager::instance;
  rules.ShowRules();
  Object& panel = rules.GetObject().Get("rulesPanel");
  // The panel doesn't have to be open at once after the call, so this waits for it.
  StepUntil([&] { return panel.IsShown(); }, 0.05);
  const std::string& shown = panel.Get("ruleTxt").Get<Text>().text;
  EXPECT_THAT(shown, testing::HasSubstr("محترمانه"));
  EXPECT_THAT(shown, testing::Not(testing::HasSubstr("Be kind")));
  SetLanguage(Language::English);
  // The open panel follows the language without being opened again.
  EXPECT_THAT(panel.Get("ruleTxt").Get<Text>().text, testing::StartsWith("Welcome to Veloria!"));
}

TEST_F(MainScene, WhoeverHasASeatAtATableIsAskedAboutTheRulesLater) {
  GameRulesManager& rules = *GameRulesManager::instance;
  Economy::SetLevel(2);
  Preferences::SetString("rejoin_room_id", "table");
  rules.CheckRules();
  EXPECT_FALSE(rules.IsOpen());
  Preferences::Delete("rejoin_room_id");
  rules.CheckRules();
  EXPECT_TRUE(rules.IsOpen());
}

}  // namespace
}  // namespace veloria
