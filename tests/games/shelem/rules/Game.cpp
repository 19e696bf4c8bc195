/*
 * Checks the rules of Shelem without a table on the screen. A Game is driven through Deal and
 * Apply, and the events that come back are compared with the state that it keeps. Computer players
 * carry whole games to their end, while the shorter tests use an unshuffled deck to reach one
 * moment of the bidding, the putting away or the first lead. Loops that play on must deal whenever
 * the phase is Deal, and only then read whose turn it is.
 */
#include "games/shelem/rules/Game.h"

#include "base/Error.h"
#include "games/shelem/rules/ComputerPlayer.h"
#include "tests/games/rules/Fixture.h"

namespace veloria::rules::shelem {
namespace {

using testing::ElementsAre;
using testing::SizeIs;

// Lets computer players play a game of Shelem to its end, and checks after each move that nothing is wrong.
void PlayOut(Game& game, Random& random) {
  // A second account of the scores, kept from the events alone, which must agree with the game's
  // own at the end.
  std::array<int, 2> totals = game.table.totalScores;
  while (game.table.phase != Phase::Over) {
    if (game.table.phase == Phase::Deal) game.Deal(ShuffledDeck(random), random.Range(0, 4));
    const int seat = game.table.turn;
    // Throws Error if the rules don't allow this move.
    const Events events = game.Apply(seat, AiMove(game, seat, random));
    for (const HandEnded& hand : Of<HandEnded>(events)) {
      // The Aces and tens bring 10 each and the fives 5, together 100; twelve tricks and the cards
      // put away add 5 each, 65 more.
      ASSERT_EQ(hand.taken[0] + hand.taken[1], 165);
      for (int team : {0, 1}) totals[team] += hand.results[team];
    }
    for (const GameOver& over : Of<GameOver>(events)) {
      // A game ends by difference only if neither team has reached the winning score.
      const bool hasWinner = std::ranges::max(totals) >= game.settings.winCondition;
      ASSERT_NE(over.isByDifference, hasWinner) << totals[0] << ":" << totals[1];
    }
  }
  ASSERT_EQ(game.table.totalScores, totals);
}

TEST(ShelemGame, TenThousandGamesKeepTheRules) {
  Random random(1);
  // An ASSERT in PlayOut leaves only that function, so the loop has to stop by itself after a
  // failure.
  for (int i = 0; i < 10'000 && !testing::Test::HasFatalFailure(); ++i) {
    // Six games in a row meet all four combinations of these settings.
    Game game({.haveYasa = i % 2 == 0, .haveScoreDifference = i % 3 == 0});
    PlayOut(game, random);
  }
}

TEST(ShelemGame, PlaysOnFromACopyAsItWouldHave) {
  Random random(5);
  Game game;
  for (int moves = 0; moves < 100; ++moves) {
    if (game.table.phase == Phase::Deal) game.Deal(ShuffledDeck(random), 0);
    game.Apply(game.table.turn, AiMove(game, game.table.turn, random));
  }
  ExpectSameFromACopy(game, random, PlayOut);
}

TEST(ShelemGame, ScoresAHandAgainstTheBid) {
  const struct {
    std::array<int, 2> taken;
    int hakem, bid;
    bool haveYasa;
    ScoreType type;
    std::array<int, 2> results;
  } cases[] = {
      {{70, 95}, 1, 120, false, ScoreType::Negative, {70, -120}},
      {{70, 95}, 1, 120, true, ScoreType::Negative, {70, -120}},
      {{85, 80}, 1, 120, true, ScoreType::Yasa, {85, -240}},
      {{85, 80}, 0, 100, true, ScoreType::Negative, {-100, 80}},
      {{130, 35}, 2, 110, true, ScoreType::Positive, {130, 35}},
      {{165, 0}, 0, 165, true, ScoreType::Positive, {165, 0}},
  };
  for (const auto& c : cases) {
    // The hakem's team is the seat modulo 2. With a bid of 120 and 95 points taken, team 1 loses
    // 120; with 80 against 85 and haveYasa it loses 240.
    const HandEnded hand = CalculateHandScore(c.taken, c.hakem, c.bid, c.haveYasa);
    EXPECT_EQ(hand.type, c.type);
    EXPECT_EQ(hand.results, c.results);
  }
}

struct Bidding {
  const char* why;
  // The players' bids, beginning with seat 1; 0 means that a player passes and isn't asked again.
  std::vector<int> bids;
  Phase phase;
  std::optional<int> hakem;
  int bid;
};

TEST(ShelemGame, TheLastBidderIsHakem) {
  const Bidding cases[] = {
      {"all others pass", {100, 0, 0, 0}, Phase::SelectFourCard, 1, 100},
      {"seat 2 passed and is left out", {100, 0, 105, 0, 110, 120, 0}, Phase::SelectFourCard, 3, 120},
      {"Shelem ends the bidding", {100, 165}, Phase::SelectFourCard, 2, 165},
      {"three passes and no bid", {0, 0, 0}, Phase::Deal, std::nullopt, 0},
      {"a fourth may still bid", {0, 0}, Phase::Obligation, std::nullopt, 0},
  };
  for (const Bidding& c : cases) {
    Game game;
    game.Deal(FullDeck(), 1);
    // In the second row seat 3 bids 105, seat 0 passes, seat 1 bids 110, seat 3 bids 120 and seat
    // 1 passes, which leaves seat 3.
    for (int bid : c.bids) game.Apply(game.table.turn, Obligate{bid});
    EXPECT_EQ(game.table.phase, c.phase) << c.why;
    EXPECT_EQ(game.table.hakem, c.hakem) << c.why;
    EXPECT_EQ(game.table.bid, c.bid) << c.why;
    if (c.hakem) EXPECT_THAT(game.hands[*c.hakem], SizeIs(16)) << c.why;
  }
}

TEST(ShelemGame, OnlyHigherBidsAreOpen) {
  Game game;
  game.Deal(FullDeck(), 0);
  game.Apply(0, Obligate{150});
  EXPECT_THAT(game.LegalMoves(1),
              ElementsAre(Move{Obligate{0}}, Move{Obligate{155}}, Move{Obligate{160}}, Move{Obligate{165}}));
  // A refused bid must leave no trace in the game.
  const Game before = game;
  EXPECT_THROW(game.Apply(1, Obligate{150}), Error);
  EXPECT_EQ(game, before);
}

TEST(ShelemGame, TheCardsPutAwayScoreForTheHakemWhoseLeadNamesTheTrump) {
  Game game;
  game.Deal(FullDeck(), 0);
  game.Apply(0, Obligate{165});
  // The player at seat 0 has won the bidding. They have 12 cards of one suit, have taken four cards from the table, and
  // must put four cards away.
  for (const char* card : {"D5", "D10", "KA"}) game.Apply(0, RemoveCard{ReadCard(card)});
  const Events put = game.Apply(0, RemoveCard{ReadCard("D2")});
  // 5 + 10 + 10 for the cards, and 5 for the pile as for a trick.
  EXPECT_EQ(Of<PointsTaken>(put).at(0).points, 30);
  EXPECT_THAT(game.table.roundScores, ElementsAre(30, 0));

  const Events lead = game.Apply(0, PlayCard{ReadCard("KJ")});
  EXPECT_EQ(Of<TrumpChosen>(lead).at(0).trump, Trump::Khesht);
}

TEST(ShelemGame, GivesEachSeatItsPartOfTheOrder) {
  DeckOrder order;
  for (int i = 0; i < 52; ++i) order.push_back(i);
  Game game;
  // Seat 3 is dealt to first, yet seat 0 still gets cards 0 to 11, because each part belongs to a
  // fixed seat. The last four, from 48, go to the table.
  const Events events = game.Deal(DeckOf(order, 3), 3);
  EXPECT_EQ(std::get<CardsDealt>(events[0]).seat, 3);
  for (int seat = 0; seat < 4; ++seat) EXPECT_EQ(game.hands[seat].front().Index(), 12 * seat);
  EXPECT_EQ(game.tableCards.front().Index(), 48);
}

}  // namespace
}  // namespace veloria::rules::shelem
