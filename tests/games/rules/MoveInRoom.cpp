#include "Fixture.h"
#include "games/fourstones/rules/ComputerPlayer.h"
#include "games/hokm/rules/ComputerPlayer.h"
#include "games/shelem/rules/ComputerPlayer.h"

namespace veloria::rules {
namespace {

void Deal(auto& game, Random& random) { game.Deal(ShuffledDeck(random)); }
void Deal(shelem::Game& game, Random& random) {
  game.Deal(ShuffledDeck(random), 0);
  game.Apply(0, shelem::Obligate{100});  // makes sure that somebody bids
}
std::array<int, 2> PointsOf(const auto& table) { return table.points; }
std::array<int, 2> PointsOf(const shelem::Table& table) { return table.totalScores; }

// Plays a hand. `move` gets the game, the seat on turn and random numbers.
template <typename Game>
Game PlayHand(Random random, auto move) {
  Game game;
  Deal(game, random);
  using Phase = decltype(game.table.phase);
  while (game.table.phase != Phase::Deal && game.table.phase != Phase::Over) {
    const int seat = game.table.turn;
    game.Apply(seat, move(game, seat, random));
  }
  return game;
}

// The cards that the player on this seat can't see.
template <typename Game>
std::vector<Card*> CardsHiddenFrom(Game& game, int seat) {
  std::vector<Card*> hidden;
  for (int other = 0; other < 4; ++other) {
    for (Card& card : game.hands[other]) {
      if (other != seat) hidden.push_back(&card);
    }
  }
  if constexpr (requires { game.stock; }) {
    for (Card& card : game.stock) hidden.push_back(&card);
  }
  if constexpr (std::is_same_v<Game, shelem::Game>) {
    // The highest bidder has put the first four cards away.
    if (seat != game.table.hakem) {
      for (std::size_t i = 0; i < std::min<std::size_t>(game.table.played.size(), 4); ++i) {
        hidden.push_back(&game.table.played[i].card);
      }
    }
  }
  return hidden;
}

template <typename Game>
void ExpectToKnowOnlyWhatPeopleKnow() {
  PlayHand<Game>(Random(3), [](const Game& game, int seat, Random& random) {
    Game mixed = game;
    const std::vector<Card*> hidden = CardsHiddenFrom(mixed, seat);
    Random same = random;
    for (std::size_t i = 1; i < hidden.size(); ++i) std::swap(*hidden[i], *hidden[i / 2]);
    const auto move = MoveInRoom(game, seat, true, random);
    EXPECT_EQ(MoveInRoom(mixed, seat, true, same), move) << ToString(game);
    return move;
  });
}

TEST(MoveInRoom, KnowsOnlyWhatPeopleKnow) {
  ExpectToKnowOnlyWhatPeopleKnow<hokm::Game>();
  ExpectToKnowOnlyWhatPeopleKnow<shelem::Game>();
  ExpectToKnowOnlyWhatPeopleKnow<fourstones::Game>();
}

TEST(CarelessMoves, LeaveTheTrumpNotToChance) {
  const auto careless = [](const auto& game, int seat, Random& random) {
    const auto moves = CarelessMoves(game, seat);
    return moves[random.Range(0, static_cast<int>(moves.size()))];
  };
  for (int i = 0; i < 200; ++i) {
    PlayHand<hokm::Game>(Random(i), [&](const hokm::Game& game, int seat, Random& random) {
      const hokm::Move move = careless(game, seat, random);
      if (const auto* chosen = std::get_if<hokm::ChooseTrump>(&move)) {
        const Cards& hand = game.hands[seat];
        EXPECT_GE(std::ranges::count_if(hand, [&](Card card) { return IsTrump(card, chosen->trump); }), 2);
      }
      return move;
    });
    const shelem::Table table = PlayHand<shelem::Game>(Random(i), careless).table;
    for (int away = 0; away < 4; ++away) EXPECT_FALSE(IsTrump(table.played[away].card, *table.trump));
  }
}

// Plays the same deals from both sides against computer players of offline games, and returns the share that was won.
template <typename Game>
double ShareWon(int deals) {
  int won = 0;
  for (int i = 0; i < deals; ++i) {
    for (const int team : {0, 1}) {
      const Game end = PlayHand<Game>(Random(i), [&](const Game& game, int seat, Random& random) {
        return TeamOf(seat) == team ? MoveInRoom(game, seat, true, random) : AiMove(game, seat, random);
      });
      const std::array<int, 2> points = PointsOf(end.table);
      won += points[team] > points[1 - team];
    }
  }
  return won / (2.0 * deals);
}

// Over thousands of deals they win far more than these limits, so that other random numbers don't make the test fail.
TEST(MoveInRoom, WinsMoreThanOfflinePlayersDo) {
  EXPECT_GT(ShareWon<hokm::Game>(300), 0.5);
  EXPECT_GT(ShareWon<shelem::Game>(200), 0.55);
  EXPECT_GT(ShareWon<fourstones::Game>(200), 0.55);
}

}  // namespace
}  // namespace veloria::rules
