/*
 * Plays moves on small arranged tables and checks whose turn follows, how the hands grow and which
 * card must be matched. Start lays out the table card, the hands and, where cards are drawn, the
 * pile. Apply or a case's Check then carries the move out. One further test plays ten thousand
 * whole games.
 */
#include "games/uno/rules/Game.h"

#include "games/uno/rules/ComputerPlayer.h"
#include "tests/games/rules/SheddingFixture.h"

namespace veloria::rules::uno {
namespace {

using shedding::Read, shedding::Start;

TEST(UnoGame, TenThousandGamesKeepTheRules) { shedding::PlayTenThousandGames<Game>(); }

TEST(UnoGame, CardsDoWhatTheyAreFor) {
  // The expected text is the seat to move, then the size of each hand. "2: 1 3 1" says that seat 1
  // drew two cards and lost its turn. Three +2 cards in a row add up to six, so seat 0 goes from
  // one card to seven. A +4 leaves the turn at seat 0 until a color is named.
  const shedding::Case<Game, Move> cases[] = {
      {"a number", "R5", {"R3 G4", "Y4", "Y5"}, "R3", "1: 1 1 1"},
      {"Switch", "R5", {"RS G4", "Y4", "Y5"}, "RS", "2: 1 1 1"},
      {"Switch between two", "R5", {"RS G4", "Y4"}, "RS", "1: 1 1"},
      {"Ban", "R5", {"RB G4", "Y4", "Y5"}, "RB", "2: 1 1 1"},
      {"Ban between two: once more", "R5", {"RB G4", "Y4"}, "RB", "0: 1 1"},
      {"+2: the next draws and waits", "R5", {"R+2 G4", "R4", "Y5"}, "R+2", "2: 1 3 1", "R1 R2"},
      {"+2 answered: the one after draws four", "R5", {"R+2 G4", "R4 Y+2", "Y5"}, "R+2", "0: 1 1 5", "R1 R2 R3 R4"},
      {"+2 answered by all", "R5", {"R+2 G4", "R4 Y+2", "Y5 B+2"}, "R+2", "1: 7 1 1", "R1 R2 R3 R4 R6 R7"},
      {"an answer may win; then nobody draws", "R5", {"R+2 G4", "Y+2", "Y5"}, "R+2", "1: 1 0 1 over", "R1 R2 R3 R4"},
      {"a color", "R5", {"KC G4", "Y4", "Y5"}, "KC", "1: 1 1 1", "", ChooseColor{Color::Blue}},
      {"+4: the next draws", "R5", {"K+4 G4", "Y4", "Y5"}, "K+4", "0: 1 5 1", "R1 R2 R3 R4"},
      {"+4: and has the turn",
       "R5",
       {"K+4 G4", "Y4", "Y5"},
       "K+4",
       "1: 1 5 1",
       "R1 R2 R3 R4",
       ChooseColor{Color::Blue}},
      {"the last card does nothing more", "R5", {"K+4", "Y4", "Y5"}, "K+4", "0: 0 1 1 over", "R1 R2 R3 R4"},
  };
  for (const auto& c : cases) c.Check();
}

TEST(UnoGame, AfterABlackCardOnlyItsColorOrAnotherFits) {
  Random random;
  Game game = Start<Game>("R5", {"KC G4", "R5 B6 K+4", "Y5"});
  game.Apply(0, PlayCard{Read<Game>("KC").at(0)}, random);
  // The refused color must leave the choice open, because the same seat names blue right after it.
  EXPECT_THROW(game.Apply(0, ChooseColor{Color::Black}, random), Error);
  game.Apply(0, ChooseColor{Color::Blue}, random);
  EXPECT_EQ(LegalCards(game.hands[1], game.table.toMatch), Read<Game>("B6 K+4"));
}

TEST(UnoGame, WhoDrawsWaitsEvenWhenTheCardFits) {
  Random random;
  // The pile holds R1, which would fit on R5, and still the turn passes to seat 1.
  Game game = Start<Game>("R5", {"G4", "Y4"}, "R1");
  game.Apply(0, TakeCard{}, random);
  EXPECT_EQ(game.table.turn, 1);
}

TEST(UnoGame, TheFirstCardIsNotBlack) {
  Cards deck;
  for (int index = 0; index < deckSize; ++index) deck.push_back(Card::At(index));
  // The two swaps put other cards at 19 and 18, and the deal has to pass over both before it turns
  // up 17.
  std::swap(deck[19], deck[51]);
  std::swap(deck[18], deck[38]);
  Game game;
  game.Deal(deck, 0, Direction::Clockwise);
  EXPECT_EQ(game.table.toMatch, deck[17]);
}

}  // namespace
}  // namespace veloria::rules::uno
