#pragma once

#include <algorithm>
#include <array>

#include "base/Error.h"
#include "rules/Card.h"
#include "rules/Shuffle.h"

namespace veloria::rules::shedding {

// What Zeviz Izevad and Uno have in common: all hold five cards, lay one at a time on the open pile, draw when none
// fits, and the first empty hand wins. Penalties that are passed on, the direction of play and the draw pile are here;
// what each card does is told by the games themselves.

inline constexpr int maxSeats = 6;
inline constexpr std::size_t handSize = 5;

struct Settings {
  int seats = maxSeats;
  // In a room one deck is all there is: when the draw pile runs short, the open pile is shuffled under it. At home the
  // first card stays in the draw pile too, and a short pile makes way for a whole new deck.
  bool online = false;
  float minCap = 0, maxCap = 3;  // how evenly a deck is shuffled, see FillShuffleDeck
  bool operator==(const Settings&) const = default;
};

enum class Phase { Deal, Play, ChoosePlayer, ChooseSuit, Over };

// The next seat is the one before, or the one after.
enum class Direction : std::uint8_t { Clockwise = 1, UnClockwise };

// Moves.
template <typename Card>
struct PlayCard {
  Card card;
  bool operator==(const PlayCard&) const = default;
};
struct TakeCard {
  bool operator==(const TakeCard&) const = default;
};

// What happened, for a table to show.
template <typename Card>
struct CardsDealt {
  int seat;
  std::vector<Card> cards;
};
template <typename Card>
struct FirstCardLaid {
  Card card;
};
template <typename Card>
struct CardPlayed {  // the first one is the move; others answer a penalty
  int seat;
  Card card;
};
template <typename Card>
struct CardsTaken {
  int seat;
  std::vector<Card> cards;
};
struct PileRenewed {};
struct DirectionChanged {
  Direction direction;
};
struct SeatSkipped {
  int seat;
};
struct GameOver {
  int seat;  // the winner
};

using HandSizes = std::array<int, maxSeats>;

// The suit, or color, of which somebody holds most; of equals the last.
inline int LongestSuit(const std::array<int, 4>& held) {
  return static_cast<int>(held.rend() - std::max_element(held.rbegin(), held.rend())) - 1;
}

// What all can see, beside the number of cards in each hand.
template <typename Card>
struct Table {
  int seats = maxSeats;
  Phase phase = Phase::Deal;
  int turn = 0;
  Direction direction = Direction::Clockwise;
  Card toMatch;              // the top card, with the suit that was named after it
  std::vector<Card> played;  // the open pile, top card last

  int NextSeat(int seat) const { return (seat + (direction == Direction::Clockwise ? seats - 1 : 1)) % seats; }

  // The other seat with the fewest cards; of equals the lowest.
  int ShortestOther(int seat, const HandSizes& sizes) const {
    int shortest = seat == 0 ? 1 : 0;
    for (int other = shortest + 1; other < seats; ++other)
      if (other != seat && sizes[other] < sizes[shortest]) shortest = other;
    return shortest;
  }

  bool operator==(const Table&) const = default;
};

// The state of a game as a value, and the steps from which the games build their moves.
template <typename Card>
struct SheddingGame {
  using Cards = std::vector<Card>;

  Settings settings;
  Table<Card> table;
  std::array<Cards, maxSeats> hands;
  Cards pile;  // next card last

  explicit SheddingGame(Settings settings = {}) : settings(settings) {
    if (settings.seats < 2 || settings.seats > maxSeats) throw Error("Two to six can play this game");
    table.seats = settings.seats;
  }

  // A shuffled deck for Deal.
  Cards NewDeck(Random& random) const {
    Cards deck;
    deck.reserve(deckSize);
    for (int index : FillShuffleDeck(settings.minCap, settings.maxCap, random)) deck.push_back(Card::At(index));
    return deck;
  }

  HandSizes CountHands() const {
    HandSizes sizes;
    std::ranges::transform(hands, sizes.begin(), [](const Cards& hand) { return static_cast<int>(hand.size()); });
    return sizes;
  }

  bool operator==(const SheddingGame&) const = default;

 protected:
  // Deals from the end of the deck, seat by seat, and opens with the first card from the twentieth down that `mayOpen`.
  void DealCards(Cards deck, int firstSeat, Direction direction, auto mayOpen, auto& events) {
    if (table.phase != Phase::Deal || deck.size() != deckSize) throw Error("No deal now, or not a whole deck");
    pile = std::move(deck);
    for (int seat = 0; seat < table.seats; ++seat) hands[seat] = Draw(handSize);
    for (int i = 0; i < table.seats; ++i) {
      const int seat = (firstSeat + i) % table.seats;
      events.push_back(CardsDealt<Card>{seat, hands[seat]});
    }

    std::size_t first = 19;
    static_assert(maxSeats * handSize + 19 < deckSize, "a full table would be dealt more than the deck has");
    while (first > 1 && !mayOpen(pile[first])) --first;
    table.toMatch = pile[first];
    table.played = {table.toMatch};
    if (settings.online) pile.erase(pile.begin() + first);
    events.push_back(FirstCardLaid<Card>{table.toMatch});

    table.phase = Phase::Play;
    table.turn = firstSeat;
    table.direction = direction;
  }

  // Lays a card of a hand on the open pile. A player with none left wins at once.
  void Put(int seat, Card card, auto& events) {
    Lay(seat, card, events);
    EndIfEmpty(seat, events);
  }
  void Lay(int seat, Card card, auto& events) {
    hands[seat].erase(std::ranges::find(hands[seat], card));
    table.played.push_back(card);
    table.toMatch = card;
    events.push_back(CardPlayed<Card>{seat, card});
  }
  bool EndIfEmpty(int seat, auto& events) {
    if (!hands[seat].empty()) return false;
    table.phase = Phase::Over;
    events.push_back(GameOver{seat});
    return true;
  }

  // Gives cards of the draw pile to a seat; fewer only when the others hold all of them.
  void Take(int seat, std::size_t count, Random& random, auto& events) {
    if (pile.size() < count) {
      RenewPile(random);
      events.push_back(PileRenewed{});
    }
    const Cards cards = Draw(std::min(count, pile.size()));
    hands[seat].insert(hands[seat].end(), cards.begin(), cards.end());
    events.push_back(CardsTaken<Card>{seat, cards});
  }

  // The card just played asks the next seat to draw two. A player who holds one of the same value plays it instead and
  // passes the penalty on, with two more. The first who can't draws them all; that is the starter when all others
  // could. The turn is then with the one who drew, unless an answer was somebody's last card.
  void PassPenalty(int starter, Random& random, auto& events) {
    int penalty = 2;
    for (table.turn = table.NextSeat(starter); table.turn != starter; table.turn = table.NextSeat(table.turn)) {
      const Cards& hand = hands[table.turn];
      const auto answer = std::ranges::find(hand, table.toMatch.value, &Card::value);
      if (answer == hand.end()) break;
      Put(table.turn, *answer, events);
      if (table.phase == Phase::Over) return;
      penalty += 2;
    }
    Take(table.turn, penalty, random, events);
  }

  void Reverse(auto& events) {
    table.direction = table.direction == Direction::Clockwise ? Direction::UnClockwise : Direction::Clockwise;
    events.push_back(DirectionChanged{table.direction});
  }

  // The seat after this one loses its turn.
  void SkipNext(int seat, auto& events) {
    const int skipped = table.NextSeat(seat);
    events.push_back(SeatSkipped{skipped});
    table.turn = table.NextSeat(skipped);
  }

 private:
  // The next cards of the draw pile, in the order they are drawn.
  Cards Draw(std::size_t count) {
    Cards cards(pile.rbegin(), pile.rbegin() + count);
    pile.resize(pile.size() - count);
    return cards;
  }

  void RenewPile(Random& random) {
    if (!settings.online) {
      pile = NewDeck(random);
      return;
    }
    Cards used(table.played.begin(), table.played.end() - 1);
    table.played = {table.played.back()};
    random.Shuffle(used);
    pile.insert(pile.begin(), used.begin(), used.end());
  }
};

template <typename Card>
std::string ToString(const SheddingGame<Card>& game) {
  const auto list = [](const std::vector<Card>& cards) {
    std::string text;
    for (Card card : cards) text += " " + ToString(card);
    return text;
  };
  std::string text = "turn " + std::to_string(game.table.turn) + ", then " +
                     std::to_string(game.table.NextSeat(game.table.turn)) + ", to match " +
                     ToString(game.table.toMatch) + "\nplayed:" + list(game.table.played);
  for (int seat = 0; seat < game.table.seats; ++seat)
    text += "\nseat " + std::to_string(seat) + ":" + list(game.hands[seat]);
  return text + "\npile:" + list(game.pile) + "\n";
}

}  // namespace veloria::rules::shedding
