#include "games/uno/rules/ComputerPlayer.h"

#include "tests/games/rules/SheddingFixture.h"

namespace veloria::rules::uno {
namespace {

struct Case {
  const char* why;
  const char* hand;  // the computer player's hand; the card on the table is a red nine
  HandSizes sizes;   // how many cards each player has; the computer player has seat 0, and seat 1 plays next
  const char* card;
};

constexpr Case cases[] = {
    {"+4 when the next is close", "R5 R+2 K+4", {3, 3, 5}, "K+4"},
    {"else it waits", "K+4 R5", {2, 4, 3}, "R5"},
    {"+2 when anybody is close", "R5 RB R+2", {3, 5, 3}, "R+2"},
    {"Ban when the next is close", "R5 RS RB", {3, 3, 5}, "RB"},
    {"Switch when the next is close", "R5 RS", {2, 3, 5}, "RS"},
    {"numbers before colors", "KC G9", {2, 3, 3}, "G9"},
    {"a color when nothing else fits", "G4 KC", {2, 5, 5}, "KC"},
    {"only special cards: the first", "RS R+2 RB", {3, 5, 5}, "RS"},
};

TEST(UnoComputerPlayer, KeepsSpecialCardsForTheirMoment) {
  for (const Case& c : cases) {
    const Game game = shedding::Start<Game>("R9", {"", "", ""});
    EXPECT_EQ(ToString(AiPlayCard(game.table, 0, shedding::Read<Game>(c.hand), c.sizes)), c.card) << c.why;
  }
}

TEST(UnoComputerPlayer, NamesItsLongestColorInARoom) {
  Random random;
  Game game = shedding::Start<Game>("KC", {"R5 G4 K+4 G1 KC", "Y4"});
  game.table.phase = Phase::ChooseSuit;
  game.settings.online = true;
  EXPECT_EQ(AiMove(game, 0, random), Move{ChooseColor{Color::Green}});
}

}  // namespace
}  // namespace veloria::rules::uno
