/*
 * Drives the rules of Hokm through Game and checks the state and the events that come back. A hand
 * begins with Deal, which gives out five cards each and keeps the others in the stock until the
 * hakem chooses the trump; then cards are played until one team has seven tricks. A duel puts
 * steps for discarding and drawing in between. Tests that need certain cards write them into the
 * hands after the trump is chosen, and smaller tests call the scoring and trick functions
 * directly.
 */
#include "games/hokm/rules/Game.h"

#include "base/Error.h"
#include "games/hokm/rules/ComputerPlayer.h"
#include "tests/games/rules/Fixture.h"

namespace veloria::rules::hokm {
namespace {

using testing::ElementsAre;
using testing::SizeIs;

// Lets computer players play a game of Hokm to its end, and checks after each move that nothing is wrong.
void PlayOut(Game& game, Random& random) {
  // Starts from the present score and not from zero, because the copy test passes in a game that
  // is already under way.
  std::array<int, 2> points = game.table.points;
  while (game.table.phase != Phase::Over) {
    if (game.table.phase == Phase::Deal) game.Deal(ShuffledDeck(random));
    const int seat = game.table.turn;
    Move move = AiMove(game, seat, random);
    // In games with special kinds of trump, chooses the trump at random, because computer players never choose the
    // special ones.
    if (game.settings.haveModes && game.table.phase == Phase::Trump) move = game.LegalMoves(seat)[random.Range(0, 8)];
    // Makes the chosen move; if the rules don't allow it, this throws an Error, and the test fails.
    const Events events = game.Apply(seat, move);

    // The tricks of the finished hand can still be read here, as the next Deal comes only in the
    // next turn of the loop. A hand stops at the seventh trick, so the losers have 0 to 6, and 0
    // is a kot.
    for (const HandEnded& hand : Of<HandEnded>(events)) {
      points[hand.team] += hand.points;
      ASSERT_EQ(game.table.tricks[hand.team], 7);
      ASSERT_LT(game.table.tricks[1 - hand.team], 7);
      ASSERT_EQ(hand.kot, game.table.tricks[1 - hand.team] == 0);
    }
    std::size_t cards = game.table.played.size() + game.stock.size();
    for (const Cards& hand : game.hands) cards += hand.size();
    // In a duel each hand is filled to 13 cards and others are put away, so the sum holds only for
    // four players.
    if (game.table.seats == 4) ASSERT_EQ(cards, 52u);
  }
  ASSERT_EQ(game.table.points, points);
  // A hand can bring up to 3 points, so the winner may pass the limit without ever standing
  // exactly on it.
  ASSERT_GE(std::max(points[0], points[1]), game.settings.winCondition);
  ASSERT_LT(std::min(points[0], points[1]), game.settings.winCondition);
}

TEST(HokmGame, TenThousandGamesKeepTheRules) {
  Random random(1);
  for (int i = 0; i < 10'000 && !testing::Test::HasFatalFailure(); ++i) {
    // Every tenth game is a duel. Since those numbers also divide by five, all duels here have the
    // special trumps, as do the four-player games 5, 15, 25 and so on.
    const int seats = i % 10 ? 4 : 2;
    Game game({.seats = seats, .haveModes = i % 5 == 0}, DrawHakem(ShuffledDeck(random), seats).back().seat);
    PlayOut(game, random);
  }
}

TEST(HokmGame, PlaysOnFromACopyAsItWouldHave) {
  Random random(5);
  Game game;
  // A hand takes at most one choice of trump and 52 cards, so 100 moves reach beyond the first
  // hand.
  for (int moves = 0; moves < 100; ++moves) {
    if (game.table.phase == Phase::Deal) game.Deal(ShuffledDeck(random));
    game.Apply(game.table.turn, AiMove(game, game.table.turn, random));
  }
  ExpectSameFromACopy(game, random, PlayOut);
}

TEST(HokmGame, DealsFiveFourFourFromTheHakemOn) {
  Game game({}, 2);
  const Cards deck = FullDeck();
  game.Deal(deck);
  EXPECT_EQ(game.hands[2], Cards(deck.begin(), deck.begin() + 5));
  // The deal runs 2, 3, 0, 1, so seat 1 is fourth and gets the cards from 15 to 19.
  EXPECT_EQ(game.hands[1], Cards(deck.begin() + 15, deck.begin() + 20));
  EXPECT_THROW(game.Apply(1, ChooseTrump{Trump::Pik}), Error);

  game.Apply(2, ChooseTrump{Trump::Pik});
  // After the first 20 cards, seat 2 gets the cards 20 to 23, P9 to PQ, and then 36 to 39, GQ to
  // K2.
  EXPECT_EQ(ToString(game.hands[2]), "D2 D3 D4 D5 D6 P9 P10 PJ PQ GQ GK GA K2");
  EXPECT_EQ(game.table.turn, 2);
}

TEST(HokmGame, TheHakemIsWhoGetsTheFirstAce) {
  // PA is the sixth card, and counting from seat 0 it falls to 5 % 4 = 1. The draw ends there, so
  // DA is never drawn.
  EXPECT_EQ(DrawHakem(ReadCards("D3 PK G7 K2 D5 PA DA")).back(), (Play{1, ReadCard("PA")}));
  EXPECT_EQ(DrawHakem(ReadCards("DA PK"), 2, 1).back().seat, 1);
}

TEST(HokmGame, ScoresAHand) {
  const struct {
    std::array<int, 2> tricks;
    int hakem, team, points;
  } cases[] = {{{7, 1}, 1, 0, 1}, {{7, 0}, 2, 0, 2}, {{7, 0}, 1, 0, 3},
               {{6, 7}, 0, 1, 1}, {{0, 7}, 3, 1, 2}, {{0, 7}, 0, 1, 3}};
  // A won hand brings 1 point, a kot 2, and a kot against the hakem's team 3: at 7:0, hakem 2 is
  // on the winning side, but hakem 1 is not. At 6:7, beating the hakem without a kot still brings
  // 1.
  for (const auto& c : cases) {
    const HandEnded score = CalculateHandScore(c.tricks, c.hakem);
    EXPECT_EQ(score.team, c.team);
    EXPECT_EQ(score.points, c.points) << c.tricks[0] << ":" << c.tricks[1] << " hakem " << c.hakem;
  }
}

TEST(HokmGame, AKotAgainstTheHakemPassesTheHakemOn) {
  Game game;
  // Sorts the deck so that the players at seats 1 and 3 get all high cards.
  Cards ranked = FullDeck(), order;
  std::ranges::stable_sort(ranked, {}, &Card::value);
  // Builds the deck in the order of the deal from seat 0: even seats take from the low end of the
  // sorted cards and odd seats from the high end, so each team gets one half.
  for (int count : {5, 4, 4}) {
    for (int seat = 0; seat < 4; ++seat) {
      const auto from = seat % 2 ? ranked.end() - count : ranked.begin();
      order.insert(order.end(), from, from + count);
      ranked.erase(from, from + count);
    }
  }
  Random random;
  game.Deal(order);
  // Each move overwrites the events, so those of the move that ended the hand remain after the
  // loop.
  Events events;
  while (game.table.phase != Phase::Deal) events = game.Apply(game.table.turn, AiMove(game, game.table.turn, random));
  EXPECT_THAT(game.table.points, ElementsAre(0, 3));
  ASSERT_THAT(Of<HakemChanged>(events), SizeIs(1));
  EXPECT_EQ(game.table.hakem, 1);
}

TEST(HokmGame, ACardThatDoesNotFollowIsRefusedAndChangesNothing) {
  Game game;
  game.Deal(FullDeck());
  game.Apply(0, ChooseTrump{Trump::Khesht});
  game.hands[1] = ReadCards("D2 KA");
  game.Apply(0, PlayCard{ReadCard("D3")});
  const Game before = game;
  // Seat 1 still holds D2 and must follow the Diamond led, even though KA is a trump. The next
  // move is refused because seat 2 is not on turn.
  EXPECT_THROW(game.Apply(1, PlayCard{ReadCard("KA")}), Error);
  EXPECT_THROW(game.Apply(2, PlayCard{game.hands[2][0]}), Error);
  EXPECT_EQ(game, before);
  EXPECT_THAT(game.LegalMoves(1), ElementsAre(Move{PlayCard{ReadCard("D2")}}));
}

TEST(HokmGame, OnlyTheAceOfTrumpsIsTheHighestCard) {
  Table table;
  table.trump = Trump::Pik;
  // An Ace and a trump are both here, but not as one card.
  table.trick = ReadTrick("DA PK", 0);
  EXPECT_FALSE(table.AHokmPlay());
  table.trick = ReadTrick("D2 PA", 0);
  EXPECT_TRUE(table.AHokmPlay());
}

// Seat 0 leads each trick, so the seat is also the place of the card. With Pik as trump, P2 beats
// DK, while KA neither follows nor trumps. The Ace is low in Saras and ANaras and high in Naras
// and ASaras, and the two Naras kinds let the lowest card win.
TEST(HokmGame, FindsTheWinnerOfATrick) {
  const struct {
    const char* trick;
    Trump trump;
    int seat;
  } cases[] = {
      {"D10 DK D2 PA", Trump::Gishniz, 1}, {"D10 DK P2 PA", Trump::Pik, 3},   {"D10 DK P2 KA", Trump::Pik, 2},
      {"DA DK D2 D3", Trump::Saras, 1},    {"DA DK D2 PA", Trump::Naras, 2},  {"D3 DK D2 DA", Trump::ANaras, 3},
      {"D3 DK D2 P3", Trump::ANaras, 2},   {"D3 DK D2 DA", Trump::ASaras, 3},
  };
  for (const auto& c : cases) EXPECT_EQ(Winner(ReadTrick(c.trick, 0), c.trump).seat, c.seat) << c.trick;
}

TEST(HokmGame, TheDuelFillsHandsFromPairs) {
  Game game({.seats = 2}, 1);
  game.Deal(FullDeck());
  game.Apply(1, ChooseTrump{Trump::Del});
  // In a game of Hokm for two players, each of them first puts some cards away. They do this at the same time, so their
  // moves can come in any order.
  for (const char* card : {"D7", "D8"}) game.Apply(0, RemoveCard{ReadCard(card)});
  EXPECT_TRUE(game.LegalMoves(0).empty());
  for (const char* card : {"D2", "D3", "D4"}) game.Apply(1, RemoveCard{ReadCard(card)});

  EXPECT_THAT(game.Offer(1), ElementsAre(ReadCard("DQ")));
  EXPECT_TRUE(game.Offer(0).empty());
  const Events events = game.Apply(1, WantCard{false});
  EXPECT_EQ(Of<PairTaken>(events).at(0).taken, ReadCard("DK"));
  while (game.stock.size() > 2) game.Apply(game.table.turn, WantCard{true});
  // Five discards leave 5 of the 10 cards dealt, and the 42 in the stock make 21 pairs that bring
  // one card each, which gives 26 in all. For the last pair the player sees both cards.
  EXPECT_THAT(game.Offer(1), SizeIs(2));
  game.Apply(1, WantCard{true});
  EXPECT_THAT(game.hands, ElementsAre(SizeIs(13), SizeIs(13), SizeIs(0), SizeIs(0)));
  EXPECT_EQ(game.table.turn, 1);
}

}  // namespace
}  // namespace veloria::rules::hokm
