/*
 * Checks the rules of Seven Devils as one move settles them: after a played card the game itself
 * handles the sevens that answer it, the penalty draws and a turn that can't be used. A table of
 * cases covers the effect of single cards, and the later tests cover refused moves, drawing, a
 * short pile and the deal. Several set settings.online, because drawing and renewing the pile then
 * follow other rules.
 */
#include "games/sevendevils/rules/Game.h"

#include "games/sevendevils/rules/ComputerPlayer.h"
#include "tests/games/rules/SheddingFixture.h"

namespace veloria::rules::sevendevils {
namespace {

using shedding::Read, shedding::Start;
using testing::ElementsAre;

TEST(SevenDevilsGame, TenThousandGamesKeepTheRules) { shedding::PlayTenThousandGames<Game>(); }

TEST(SevenDevilsGame, CardsDoWhatTheyAreFor) {
  // The expected text is the seat to play, then the hand sizes. When all answer the seven, D7, P7
  // and G7 add up to six cards, so seat 0 goes from 1 to 7 and keeps the turn, as its G4 fits G7.
  // In the row with a 2 from a computer, seat 1 plays, and seat 2 keeps the turn although neither
  // P5 nor K3 fits; after a 2 from seat 0 the turn would pass on.
  const shedding::Case<Game, Move> cases[] = {
      {"a plain card", "D5", {"D3 G4", "P4", "P5"}, "D3", "1: 1 1 1"},
      {"a 7: the next draws two, and can't play", "D5", {"D7 G4", "P4", "P5"}, "D7", "2: 1 3 1", "K2 K3"},
      {"a 7: the next draws two, and can play", "D5", {"D7 G4", "P4", "P5"}, "D7", "1: 1 3 1", "K2 D3"},
      {"a 7 answered: the one after draws four", "D5", {"D7 G4", "P4 P7", "G5"}, "D7", "2: 1 1 5", "K2 P3 K4 K5"},
      {"a 7 answered by all: back to its player",
       "D5",
       {"D7 G4", "P4 P7", "G5 G7"},
       "D7",
       "0: 7 1 1",
       "K2 P3 K4 K5 K6 K8"},
      {"an answer may win; then nobody draws", "D5", {"D7 G4", "P7", "G5"}, "D7", "1: 1 0 1 over", "K2 P3 K4 K5"},
      {"an 8 and one to follow", "D5", {"D8 D4", "P4", "P5"}, "D8", "0: 1 1 1"},
      {"an 8, none to follow: draws one that fits", "D5", {"D8 P4", "P4", "P5"}, "D8", "0: 2 1 1", "D3"},
      {"an 8, none to follow: draws one that doesn't", "D5", {"D8 P4", "P4", "P5"}, "D8", "1: 2 1 1", "K3"},
      {"a 10 turns", "D5", {"D10 P4", "P4", "P5"}, "D10", "2: 1 1 1"},
      {"a 10 between two", "D5", {"D10 P4", "P4"}, "D10", "1: 1 1"},
      {"an Ace skips one", "D5", {"DA P4", "P4", "P5"}, "DA", "2: 1 1 1"},
      {"an Ace between two: once more", "D5", {"DA P4", "P4"}, "DA", "0: 1 1"},
      {"the last card does nothing more", "D5", {"D7", "P4", "P5"}, "D7", "0: 0 1 1 over", "K2 K3"},

      {"a 2 asks for a player", "D5", {"D2 P4", "P4", "P5"}, "D2", "0: 1 1 1"},
      {"a 2 for the one after the next", "D5", {"D2 P4", "P4", "P5"}, "D2", "1: 1 1 2", "K3", ChoosePlayer{2}},
      {"a 2 from the person: the next can play", "D5", {"D2 P4", "P4", "P5"}, "D2", "1: 1 2 1", "D3", ChoosePlayer{1}},
      {"a 2 from the person: the next can't", "D5", {"D2 P4", "P4", "P5"}, "D2", "2: 1 2 1", "K3", ChoosePlayer{1}},
      {"a 2 from a computer", "D5", {"P4", "D2 P4", "P5"}, "D2", "2: 1 1 2", "K3", ChoosePlayer{2}, 1},
      {"a Jack, on anything", "D5", {"PJ P4", "P4", "P5"}, "PJ", "1: 1 1 1", "", ChooseHokm{Suit::Khesht}},
  };
  for (const auto& c : cases) c.Check();
}

TEST(SevenDevilsGame, AfterAJackOnlyItsSuitOrAnotherJackFits) {
  Random random;
  Game game = Start<Game>("D5", {"PJ P4", "P3 K6 DJ", "P5"});
  game.Apply(0, PlayCard{Read<Game>("PJ").at(0)}, random);
  // It is still seat 0's turn until the suit is named, so seat 1 has no move yet.
  EXPECT_TRUE(game.LegalMoves(1).empty());
  game.Apply(0, ChooseHokm{Suit::Khesht}, random);
  EXPECT_EQ(LegalCards(game.hands[1], game.table.toMatch), Read<Game>("K6 DJ"));

  // A refused move must throw before it changes anything, which the comparison with this copy
  // proves.
  const Game before = game;
  EXPECT_THROW(game.Apply(1, PlayCard{Read<Game>("P3").at(0)}, random), Error);
  // K6 and DJ fit, and offline a player who can play may not draw.
  EXPECT_THROW(game.Apply(1, TakeCard{}, random), Error);
  EXPECT_EQ(game, before);
}

TEST(SevenDevilsGame, InARoomAPlayerMayDrawOnceThoughTheyCouldPlay) {
  Random random;
  Game game = Start<Game>("D5", {"D3 P4", "P4"}, "K2 K3");
  game.settings.online = true;
  game.Apply(0, TakeCard{}, random);
  // The drawn King suit card doesn't fit D5, and a second draw is no longer offered, so D3 is the
  // only move.
  EXPECT_THAT(game.LegalMoves(0), ElementsAre(Move{PlayCard{Read<Game>("D3").at(0)}}));
  game.Apply(0, game.LegalMoves(0).at(0), random);
  EXPECT_FALSE(game.hasDrawn);
}

TEST(SevenDevilsGame, AShortPileIsRenewed) {
  Random random;
  const Game start = Start<Game>("D4 D5 D6", {"D7 G4", "P4 P7", "G5"}, "K2 K3 K4");
  const Move seven = PlayCard{Read<Game>("D7").at(0)};

  Game atHome = start;  // if the draw pile has too few cards, an offline game takes a new deck
  atHome.Apply(0, seven, random);
  // Seat 1 answers with P7, so seat 2 owes four cards while the pile has three. 52 - 4 = 48 shows
  // that all four come from the new deck.
  EXPECT_EQ(atHome.pile.size(), 48u);

  // If the draw pile has too few cards, an online game uses the rest of it, and then shuffles the played cards except
  // for the top one.
  Game room = start;
  room.settings.online = true;
  room.Apply(0, seven, random);
  // Only the first four cards have a known order; the fifth comes from the shuffled cards.
  EXPECT_EQ(Cards(room.hands[2].begin(), room.hands[2].begin() + 4), Read<Game>("G5 K4 K3 K2"));
  // D4, D5, D6 and D7 went back into the pile and one of them was drawn.
  EXPECT_EQ(room.pile.size(), 3u);
  EXPECT_EQ(room.table.played, Read<Game>("P7"));

  // All cards are in the players' hands; so the player can't draw, and it is the next player's turn.
  Game allInHands = Start<Game>("D5", {"P4", "P6"});
  allInHands.settings.online = true;
  allInHands.Apply(0, TakeCard{}, random);
  // D5 is the only played card, and as the top one it must stay.
  EXPECT_EQ(allInHands.hands[0].size(), 1u);
  EXPECT_EQ(allInHands.table.turn, 1);
}

TEST(SevenDevilsGame, DealsFromTheTopAndOpensWithTheTwentiethCard) {
  Game game({.seats = 3});
  const Events events = game.Deal(FullDeck(), 2, Direction::Clockwise);
  EXPECT_EQ(game.hands[0], Read<Game>("KA KK KQ KJ K10"));
  // Seat 2 is reported first, though the top five cards go to seat 0.
  EXPECT_EQ(std::get<CardsDealt>(events[0]).seat, 2);
  EXPECT_EQ(game.table.toMatch, Card::At(19));
  EXPECT_EQ(game.table.turn, 2);
  // Clockwise counts the seats downwards, so 0 is followed by 2 at a table of three.
  EXPECT_EQ(game.table.NextSeat(0), 2);
  EXPECT_THROW(game.Deal(FullDeck(), 2, Direction::Clockwise), Error);
  EXPECT_THROW(Game({.seats = 7}), Error);
}

}  // namespace
}  // namespace veloria::rules::sevendevils
