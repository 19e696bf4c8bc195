/*
 * Opens the rules panel in the main scene and checks that its text arrives.
 */
#include "engine/draw/Text.h"
#include "menu/GameRulesManager.h"
#include "tests/MainScene.h"

#include <thread>

namespace veloria {
namespace {

TEST_F(MainScene, RulesCanBeReadWithoutServices) {
  GameRulesManager& rules = *GameRulesManager::instance;
  rules.ShowRules();
  Object& panel = rules.GetObject().Get("rulesPanel");
  // Gives up after 5000 steps. The sleep lets real time pass as well, at least five seconds in
  // all.
  for (int i = 0; i < 5000 && !panel.IsShown(); ++i) {
    Run(0.05);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_THAT(panel.Get("ruleTxt").Get<Text>().text, testing::HasSubstr("Be kind to everyone"));
}

}  // namespace
}  // namespace veloria
