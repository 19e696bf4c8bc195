#pragma once

#include <gmock/gmock.h>

#include <optional>
#include <sstream>

#include "base/Error.h"
#include "games/rules/SheddingGame.h"

namespace veloria::rules::shedding {

// Reads playing cards from a text, in which each card is written as the game's `ToString` writes it.
template <typename Game>
typename Game::Cards Read(const std::string& text) {
  typename Game::Cards cards;
  std::istringstream words(text);
  for (std::string word; words >> word;) {
    for (int index = 0; index < deckSize; ++index) {
      if (const auto card = Game::Cards::value_type::At(index); ToString(card) == word) {
        cards.push_back(card);
        break;
      }
    }
  }
  return cards;
}

// Begins a card game such as Uno with these hands. It is seat 0's turn, and the turn goes on to seat 1.
template <typename Game>
Game Start(const std::string& toMatch, const std::vector<const char*>& hands, const std::string& pile = "") {
  Game game({.seats = static_cast<int>(hands.size())});
  game.table.phase = Phase::Play;
  game.table.direction = Direction::UnClockwise;
  game.table.played = Read<Game>(toMatch);
  game.table.toMatch = game.table.played.back();
  std::ranges::transform(hands, game.hands.begin(), Read<Game>);
  game.pile = Read<Game>(pile);
  return game;
}

// A test case: a move and its result. `after` says whose turn it is then, and how many cards each player has: "2: 1 4
// 5" means that it is seat 2's turn, and that the hands have 1, 4 and 5 cards.
template <typename Game, typename Move>
struct Case {
  const char* why;
  const char* toMatch;
  std::vector<const char*> hands;
  const char* card;  // the card that is played in this test case, by the player at seat `seat`
  const char* after;
  const char* pile = "";
  std::optional<Move> choice = {};
  int seat = 0;

  void Check() const {
    Random random;
    Game game = Start<Game>(toMatch, hands, pile);
    game.table.turn = seat;
    game.Apply(seat, PlayCard<typename Game::Cards::value_type>{Read<Game>(card).at(0)}, random);
    if (choice) game.Apply(seat, *choice, random);
    std::string result = std::to_string(game.table.turn) + ":";
    for (int i = 0; i < game.table.seats; ++i) result += " " + std::to_string(game.hands[i].size());
    if (game.table.phase == Phase::Over) result += " over";
    EXPECT_EQ(result, after) << why << "\n" << ToString(game);
  }
};

template <typename Game>
std::size_t CountCards(const Game& game) {
  std::size_t count = game.pile.size() + game.table.played.size();
  for (const auto& hand : game.hands) count += hand.size();
  return count;
}

// Plays a game for some moves or to its end, and checks that no card gets lost. The players move like computer players,
// or at random if `people` is set.
template <typename Game>
void PlayOn(Game& game, Random& random, bool people, int moves = 20'000) {
  std::size_t cards = CountCards(game);
  for (; moves > 0 && game.table.phase != Phase::Over; --moves) {
    const std::size_t pile = game.pile.size();
    const int seat = game.table.turn;
    const auto legal = game.LegalMoves(seat);
    const auto move = people ? legal.at(random.Range(0, static_cast<int>(legal.size()))) : AiMove(game, seat, random);
    // Makes the chosen move; if the rules don't allow it, this throws an Error, and the test fails.
    const auto events = game.Apply(seat, move, random);
    // Adds the cards of a new deck to the expected number, because an offline game takes a new deck when its draw pile
    // has too few cards.
    for (const auto& event : events) {
      if (std::holds_alternative<PileRenewed>(event) && !game.settings.online) cards += deckSize - pile;
    }
    ASSERT_EQ(CountCards(game), cards);
  }
}

template <typename Game>
void PlayTenThousandGames() {
  Random random(1);
  for (int i = 0; i < 10'000 && !testing::Test::HasFatalFailure(); ++i) {
    const bool online = i % 2, people = i % 20 < 2;
    Game game({.seats = 2 + i % 5, .online = online});
    game.Deal(game.NewDeck(random), i % game.table.seats, i % 3 ? Direction::Clockwise : Direction::UnClockwise);
    PlayOn(game, random, people, random.Range(0, 60));

    // Checks that a copy of a game continues exactly like the original.
    Game copy = game;
    Random copiedRandom = random;
    PlayOn(game, random, people);
    PlayOn(copy, copiedRandom, people);
    ASSERT_TRUE(copy == game) << ToString(copy) << ToString(game);

    ASSERT_EQ(game.table.phase, Phase::Over) << ToString(game);
    ASSERT_EQ(std::ranges::count(game.CountHands(), 0), 1 + maxSeats - game.table.seats);
    if (!online) continue;
    typename Game::Cards all = game.pile;
    all.insert(all.end(), game.table.played.begin(), game.table.played.end());
    for (const auto& hand : game.hands) all.insert(all.end(), hand.begin(), hand.end());
    std::ranges::sort(all, {}, [](auto card) { return card.Index(); });
    for (int index = 0; index < deckSize; ++index) ASSERT_EQ(all[index].Index(), index);
  }
}

}  // namespace veloria::rules::shedding
