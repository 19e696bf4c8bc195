#include "games/fourstones/rules/ComputerPlayer.h"

#include "tests/games/rules/Fixture.h"

namespace veloria::rules::fourstones {
namespace {

TEST(FourStonesComputerPlayer, ChoosesACard) {
  const struct {
    const char *why, *hand, *table, *card;
  } cases[] = {
      {"the most valuable capture", "DQ D5 DJ", "KQ D6", "DJ"},
      {"the Ten of Emerald is worth most", "DJ G10", "DA K3", "G10"},
      {"of equals the first", "D4 D5", "K7 K6", "D4"},
      {"a worthless capture rather than none", "D8 K5", "D6 K7", "K5"},
      {"no capture: a plain card", "DA D7", "K2", "D7"},
      {"no capture of five cards", "DA DQ", "G3 G2 K2 D2 PA", "DQ"},
      {"then a picture of Ruby", "P4 PQ", "K2", "PQ"},
      {"then a Ruby", "DA P4", "K2", "P4"},
      {"then an Ace or a Jack", "P2 DJ", "K3", "DJ"},
  };
  Random random;
  for (const auto& c : cases) {
    EXPECT_EQ(ToString(AiPlayCard(ReadCards(c.table), ReadCards(c.hand), random)), c.card) << c.why;
  }
}

// All other cards have been seen, so the opponent holds the five and the nine. The nine will take the two, and a Jack
// that is kept till then takes nothing and is lost.
TEST(FourStonesComputerPlayer, CountsTheLastCards) {
  Game game({.seats = 2});
  game.table.phase = Phase::Play;
  game.table.set = 6;
  game.table.cards = ReadCards("D2");
  game.hands = {ReadCards("GJ KK"), ReadCards("D5 D9")};
  Cards& seen = game.table.won[0].cards = FullDeck();
  std::erase_if(seen, [](Card card) { return std::ranges::count(ReadCards("D2 GJ KK D5 D9"), card) > 0; });
  Random random;
  EXPECT_EQ(MoveInRoom(game, 0, true, random), Move{PlayCard{ReadCard("GJ")}});
}

TEST(FourStonesComputerPlayer, ChoosesWhatTheLastCardOfARoundTakes) {
  Game game({.seats = 2, .rounds = 2});
  game.table.phase = Phase::Choose;
  game.table.set = 6;
  game.table.cards = ReadCards("D5 G5 K6");
  Random random;
  EXPECT_TRUE(game.IsLegal(0, MoveInRoom(game, 0, true, random)));
}

}  // namespace
}  // namespace veloria::rules::fourstones
