#include "games/fourstones/rules/Game.h"

#include <bitset>

#include "base/Error.h"
#include "games/fourstones/rules/ComputerPlayer.h"
#include "tests/games/rules/Fixture.h"

namespace veloria::rules::fourstones {
namespace {

using testing::ElementsAre;
using testing::SizeIs;

Move AnyMove(const Game& game, int seat, Random& random) {
  const std::vector<Move> moves = game.LegalMoves(seat);
  return moves[random.Range(0, static_cast<int>(moves.size()))];
}

// Checks that every card of the deck is in exactly one place.
void ExpectWholeDeck(const Game& game) {
  std::bitset<deckSize> seen;
  std::size_t count = 0;
  const auto add = [&](const Cards& cards) {
    for (Card card : cards) seen.set(card.Index());
    count += cards.size();
  };
  add(game.stock);
  add(game.table.cards);
  for (const Cards& hand : game.hands) add(hand);
  for (const Won& won : game.table.won) add(won.cards);
  ASSERT_TRUE(seen.all() && count == deckSize) << ToString(game);
}

// Plays a game of Four Stones to its end, and checks after each move that nothing is wrong. Seat 0 makes random moves
// that the rules allow.
void PlayOut(Game& game, Random& random) {
  std::array<int, 2> points = game.table.points;
  while (game.table.phase != Phase::Over) {
    if (game.table.phase == Phase::Deal) {
      game.Deal(game.NewDeck(random));
      ASSERT_EQ(std::ranges::count(game.table.cards, jack, &Card::value), 0);
    }
    const int seat = game.table.turn;
    const Events events = game.Apply(seat, seat ? AiMove(game, seat, random) : AnyMove(game, seat, random));
    ASSERT_NO_FATAL_FAILURE(ExpectWholeDeck(game));

    for (const RoundEnded& round : Of<RoundEnded>(events)) {
      // In each round, both teams together get 20 points, and 5 more for each soor, a capture of all cards on the
      // table.
      const int soors = game.table.won[0].soors + game.table.won[1].soors;
      ASSERT_EQ(round.scores[0] + round.scores[1], 20 + 5 * soors);
      for (int team : {0, 1}) points[team] += round.scores[team];
    }
  }
  ASSERT_EQ(game.table.points, points);
  ASSERT_EQ(game.table.round, game.settings.rounds);
}

TEST(FourStonesGame, TenThousandGamesKeepTheRules) {
  Random random(1);
  for (int i = 0; i < 10'000 && !testing::Test::HasFatalFailure(); ++i) {
    Game game({.seats = i % 2 ? 4 : 2, .rounds = 1 + i % 3}, i % 2);
    PlayOut(game, random);
  }
}

TEST(FourStonesGame, PlaysOnFromACopyAsItWouldHave) {
  Random random(5);
  Game game({.rounds = 2});
  game.Deal(game.NewDeck(random));
  while (!game.table.IsLastSet() || game.hands[3].size() > 1) {
    game.Apply(game.table.turn, AiMove(game, game.table.turn, random));
  }
  ExpectSameFromACopy(game, random, PlayOut);
}

TEST(FourStonesGame, FindsCaptures) {
  const struct {
    const char *played, *table;
    std::vector<std::string> captures;
  } cases[] = {
      {"D5", "D6 PK", {"D6"}},
      {"D5", "P6 D6", {"P6", "D6"}},
      // The game lists all captures that are possible with a card, those of the fewest cards first.
      {"DA", "P10 P9 PA", {"P10", "PA P9"}},
      {"D5", "D3 P3 D6", {"D6", "D3 P3"}},
      // Among captures with the same number of cards, the game lists those with higher cards first. The cards within a
      // capture begin with the lowest one.
      {"D2", "D8 DA P6 P3 P7 P2", {"DA D8", "P2 P7", "P3 P6", "DA P2 P6"}},
      {"DA", "P4 P3 PA GA KA", {}},  // the game never suggests a capture of five cards at once
      {"DJ", "D7 DK PJ PA DQ", {"D7 PJ PA"}},
      {"DJ", "DK PQ", {}},
      {"DQ", "DK PQ GQ", {"PQ", "GQ"}},
      {"D10", "DJ DK D2", {}},
  };
  for (const auto& c : cases) {
    std::vector<std::string> found;
    for (const Cards& capture : GetPossibilities(ReadCard(c.played), ReadCards(c.table))) {
      found.push_back(ToString(capture));
    }
    EXPECT_EQ(found, c.captures) << c.played << " on " << c.table;
  }
}

// Begins a game of Four Stones with these cards in the hand of seat 0 and on the table. It is seat 0's turn.
Game Start(const std::string& hand, const std::string& table, int set = 1) {
  Game game({.seats = 2});
  game.Deal(FullDeck());
  game.hands[0] = ReadCards(hand);
  game.table.cards = ReadCards(table);
  game.table.set = set;
  return game;
}

TEST(FourStonesGame, APlayerWithSeveralCapturesChooses) {
  Game game = Start("DA D2", "P10 P9 PA GK");
  EXPECT_THAT(Of<CardsTaken>(game.Apply(0, PlayCard{ReadCard("DA")})), SizeIs(0));
  const Game before = game;
  for (const char* wrong : {"P10 PA", "P9", "GK", "P9 P9", "DA P10"}) {
    EXPECT_THROW(game.Apply(0, TakeCards{ReadCards(wrong)}), Error) << wrong;
  }
  EXPECT_THROW(game.Apply(0, PlayCard{ReadCard("D2")}), Error);
  EXPECT_EQ(game, before);

  const Events events = game.Apply(0, TakeCards{ReadCards("P9 PA")});
  EXPECT_EQ(ToString(Of<CardsTaken>(events).at(0).cards), "DA P9 PA");
  EXPECT_EQ(ToString(game.table.cards), "P10 GK");
  EXPECT_EQ(game.table.turn, 1);

  // The rules also allow a player to capture five cards at once, although the game never suggests such a capture.
  game = Start("DA D2", "PA GA P2 G2 P4 P6 P8");
  game.Apply(0, PlayCard{ReadCard("DA")});
  EXPECT_TRUE(game.IsLegal(0, TakeCards{ReadCards("P4 PA GA P2 G2")}));
}

TEST(FourStonesGame, ASoorClearsTheTable) {
  const struct {
    const char *played, *table;
    int set, soors;
  } cases[] = {
      {"D5", "P6", 1, 1}, {"DQ", "PQ", 5, 1}, {"D5", "P6 PK", 1, 0}, {"DJ", "P6 P2", 1, 0}, {"D5", "P6", 6, 0}};
  for (const auto& c : cases) {
    Game game = Start(std::string(c.played) + " D2", c.table, c.set);
    const Events events = game.Apply(0, PlayCard{ReadCard(c.played)});
    EXPECT_THAT(Of<Soor>(events), SizeIs(c.soors)) << c.played << " on " << c.table;
    EXPECT_EQ(game.table.won[0].soors, c.soors);
  }
}

TEST(FourStonesGame, ScoresARound) {
  const struct {
    const char* cards;
    int soors, score;
  } cases[] = {
      {"DA GA KJ P2 P3 P4 P5 P6 P7 P8 P9", 1, 17},
      // The Ace and the Jack of the suit Ruby bring points for their value and also for their suit.
      {"PA PJ P3 P4 P5 P6 P7", 0, 9},
      {"P3 P4 P5 P6 P7 P8", 0, 0},
      {"G10 D10 K2 DK", 2, 13},
  };
  for (const auto& c : cases) EXPECT_EQ(CalculateScore({ReadCards(c.cards), c.soors}), c.score) << c.cards;
}

TEST(FourStonesGame, LaysNoJackAndFewPictures) {
  // In a game of two players, the first eight cards are dealt to them, and the next ones are laid on the table. Cards
  // are taken from the end of the deck.
  const struct {
    const char* next;
    int queens, kings;
  } cases[] = {{"DJ PJ GJ KJ", 0, 0}, {"DQ PQ D3 GQ", 2, 0}, {"DK PK GK KK", 0, 3}, {"DQ PQ DK PK", 2, 2}};
  for (const auto& c : cases) {
    Cards deck = FullDeck();
    for (std::size_t i = 0; i < 4; ++i) std::swap(deck[40 + i], *std::ranges::find(deck, ReadCards(c.next)[i]));
    Game game({.seats = 2});
    game.Deal(deck);
    EXPECT_EQ(std::ranges::count(game.table.cards, jack, &Card::value), 0) << c.next;
    EXPECT_EQ(std::ranges::count(game.table.cards, queen, &Card::value), c.queens) << c.next;
    EXPECT_EQ(std::ranges::count(game.table.cards, king, &Card::value), c.kings) << c.next;
    EXPECT_THAT(game.stock, SizeIs(40));
  }
}

TEST(FourStonesGame, TheHakemLeadsEverySetAndTheNextSeatTheNextRound) {
  Random random(3);
  Game game({.seats = 2, .rounds = 2}, 1);
  const Events dealt = game.Deal(game.NewDeck(random));
  EXPECT_EQ(Of<CardsDealt>(dealt).at(0).seat, 1);
  std::vector<int> turns;
  while (game.table.set == 1) {
    turns.push_back(game.table.turn);
    game.Apply(game.table.turn, AiMove(game, game.table.turn, random));
    if (game.table.phase == Phase::Choose) game.Apply(game.table.turn, AiMove(game, game.table.turn, random));
  }
  EXPECT_THAT(turns, ElementsAre(1, 0, 1, 0, 1, 0, 1, 0));
  EXPECT_EQ(game.table.turn, 1);
  while (game.table.phase != Phase::Deal) game.Apply(game.table.turn, AiMove(game, game.table.turn, random));
  EXPECT_EQ(game.table.hakem, 0);
}

TEST(FourStonesGame, WhoTookLastGetsWhatIsLeft) {
  Game game = Start("DK", "P6 PA K9", 6);
  game.hands[1] = ReadCards("D5");
  game.stock.clear();
  game.table.turn = 1;
  game.Apply(1, PlayCard{ReadCard("D5")});
  const Events events = game.Apply(0, PlayCard{ReadCard("DK")});
  EXPECT_EQ(ToString(Of<CardsTaken>(events).at(0).cards), "PA K9 DK");
  EXPECT_THAT(Of<RoundEnded>(events).at(0).scores, ElementsAre(0, 1));
  EXPECT_EQ(Of<GameOver>(events).at(0).team, 1);
}

}  // namespace
}  // namespace veloria::rules::fourstones
