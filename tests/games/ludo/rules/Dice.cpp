#include "games/ludo/rules/Dice.h"

#include <gmock/gmock.h>

#include "games/ludo/rules/ComputerPlayer.h"

namespace veloria::rules::ludo {
namespace {

using testing::AnyOf;
using testing::Each;
using testing::ElementsAre;

// Counts in how many of a hundred rolls the die shows each number from 1 to 6.
std::array<int, 6> Shares(auto roll) {
  std::array<int, 6> shares{};
  for (int i = 0; i < 100'000; ++i) ++shares.at(roll() - 1);
  for (int& share : shares) share = (share + 500) / 1000;
  return shares;
}

TEST(LudoDice, FavoursSixesUntilAPieceIsOut) {
  Random random(1);
  Game game;
  EXPECT_THAT(Shares([&] { return RollDice(game, random); }), ElementsAre(6, 6, 6, 6, 6, 70));
  game.table.places[0][3] = 0;
  EXPECT_THAT(Shares([&] { return RollDice(game, random); }), Each(AnyOf(16, 17)));
}

TEST(LudoDice, TwoDiceShowDoublesAsAskedFor) {
  const struct {
    bool startDice, cheat;
    int chance, doubles;  // the wanted and the actual share of rolls in which both dice are equal, in percent
  } cases[] = {{true, true, 100, 0}, {false, true, 0, 100}, {false, false, 0, 17}, {false, false, 40, 40}};
  Random random(1);
  for (const auto& c : cases) {
    int doubles = 0;
    for (int i = 0; i < 100'000; ++i) {
      const std::vector<int> dice = RollRandomDices(c.startDice, c.cheat, c.chance, random);
      ASSERT_EQ(dice.size(), dice[0] == dice[1] ? 4u : 2u);
      doubles += dice.size() == 4;
    }
    EXPECT_EQ((doubles + 500) / 1000, c.doubles);
  }
}

}  // namespace
}  // namespace veloria::rules::ludo
