/*
 * Checks how the menu writes numbers, and how the coin label counts up to a new total. `Gain` adds
 * to the stored coins, so each call in a test starts from the total that the one before has left.
 */
#include "ui/menu/MenuCounters.h"

#include "engine/draw/Text.h"
#include "tests/ui/MainScene.h"

namespace veloria {
namespace {

using testing::ElementsAre;

TEST(Numbers, AreShownWithCommasAndWithoutNeedlessPlaces) {
  // Places are rounded to two, brackets mean a negative number, and text that isn't wholly a
  // number stays as it is.
  const std::pair<const char*, const char*> cases[] = {
      {"1234567", "1,234,567"}, {"1000", "1,000"},   {"0", "0"},     {"10", "10"},  {"12.5", "12.5"},
      {"2.345", "2.35"},        {"-1500", "-1,500"}, {"abc", "abc"}, {"", ""},      {"  ", ""},
      {"1,234.50", "1,234.5"},  {"1e3", "1,000"},    {" 7 ", "7"},   {"(5)", "-5"}, {"12 coins", "12 coins"}};
  for (const auto& [number, shown] : cases) EXPECT_EQ(MenuCounters::SetNut(number), shown) << number;
}

class CountersTest : public MainScene {
 protected:
  // What the coin label shows, one after the other, until the counting has ended.
  std::vector<std::string> Gain(int coins) {
    GameManager& game = *GameManager::instance;
    game.coinTemp = game.Coin();
    game.SetCoin(game.Coin() + coins);
    bool isDone = false;
    Ui().StartRoutine(Ui().SetCoin(coins, [&] { isDone = true; }));
    std::vector<std::string> shown{Ui().coin->text};
    // Gives up after 200 steps of 0.05 s, so a count that never ends fails the test and doesn't
    // hang it.
    for (int i = 0; i < 200 && !isDone; ++i) {
      Run(0.05);
      if (Ui().coin->text != shown.back()) shown.push_back(Ui().coin->text);
    }
    EXPECT_TRUE(isDone);
    return shown;
  }
};

TEST_F(CountersTest, GainsCountUpInTens) {
  EXPECT_THAT(Gain(30), ElementsAre("500", "510", "520", "530"));
  // The last full step passes the total, 560 for 555, and the label then falls back to it.
  EXPECT_THAT(Gain(25), ElementsAre("530", "540", "550", "560", "555"));
  const std::vector<std::string> large = Gain(1000);
  EXPECT_EQ(large.size(), 11u);
  // Nine steps of ten lead from 555 to 645, and the tenth change jumps to the total.
  EXPECT_EQ(large[9], "645");
  EXPECT_EQ(large[10], "1,555");
}

}  // namespace
}  // namespace veloria
