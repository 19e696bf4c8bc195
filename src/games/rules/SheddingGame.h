#pragma once

#include <algorithm>
#include <array>

#include "base/Error.h"
#include "games/rules/Card.h"
#include "games/rules/Shuffle.h"

namespace veloria::rules::shedding {

// What Zeviz Izevad and Uno have in common. Each player holds five cards, lays one at a time on the open pile, and
// draws when none fits. The first empty hand wins. This file holds the draw pile, the direction of play and the
// penalties that players pass on. The effects of single cards are told in the games' own headers.

inline constexpr int maxSeats = 6;
inline constexpr std::size_t handSize = 5;

struct Settings {
  int seats = maxSeats;
  // Whether the game is played in a room. There, one deck is all there is: when the draw pile runs short, the open pile
  // is shuffled and put under it. In offline games the first open card also stays in the draw pile, and a whole new
  // deck replaces a short pile.
  bool online = false;
  float minCap = 0, maxCap = 3;  // how evenly shuffling spreads suits or colors over the hands; see `FillShuffleDeck`
  bool operator==(const Settings&) const = default;
};

enum class Phase { Deal, Play, ChoosePlayer, ChooseSuit, Over };

// The direction in which the turn passes on: clockwise to the seat with the next lower number, otherwise to the one
// with the next higher number.
enum class Direction : std::uint8_t { Clockwise = 1, UnClockwise };

// The moves that Zeviz Izevad and Uno share: a player plays a card, or draws one.
template <typename Card>
struct PlayCard {
  Card card;
  bool operator==(const PlayCard&) const = default;
};
struct TakeCard {
  bool operator==(const TakeCard&) const = default;
};

// The events that Zeviz Izevad and Uno share. They tell the table on the screen what to show.
template <typename Card>
struct CardsDealt {
  int seat;
  std::vector<Card> cards;
};
template <typename Card>
struct FirstCardLaid {
  Card card;
};
// A card was played. One move may cause several of these events, because a penalty such as a +2 is passed on
// automatically by players who hold the same card.
template <typename Card>
struct CardPlayed {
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
  int seat;  // the seat of the winner
};

using HandSizes = std::array<int, maxSeats>;

// The suit or color of which a player holds the most cards. If several are equal, it is the last of them.
inline int LongestSuit(const std::array<int, 4>& held) {
  return static_cast<int>(held.rend() - std::max_element(held.rbegin(), held.rend())) - 1;
}

// The part of the game that all players can see. They also see how many cards each player holds, which isn't stored
// here.
template <typename Card>
struct Table {
  int seats = maxSeats;
  Phase phase = Phase::Deal;
  int turn = 0;
  Direction direction = Direction::Clockwise;
  Card toMatch;              // the top card of the open pile; if its player has named a suit or color, with that one
  std::vector<Card> played;  // the open pile; the top card is the last one

  int NextSeat(int seat) const { return (seat + (direction == Direction::Clockwise ? seats - 1 : 1)) % seats; }

  // The player who holds the fewest cards, not counting the player on this seat. If several are equal, it is the one
  // with the lowest seat.
  int ShortestOther(int seat, const HandSizes& sizes) const {
    int shortest = seat == 0 ? 1 : 0;
    for (int other = shortest + 1; other < seats; ++other) {
      if (other != seat && sizes[other] < sizes[shortest]) shortest = other;
    }
    return shortest;
  }

  bool operator==(const Table&) const = default;
};

// The complete state of a game, and the functions from which Zeviz Izevad and Uno build their moves.
template <typename Card>
struct SheddingGame {
  using Cards = std::vector<Card>;

  Settings settings;
  Table<Card> table;
  std::array<Cards, maxSeats> hands;
  Cards pile;  // the draw pile; its last card is drawn next

  explicit SheddingGame(Settings settings = {}) : settings(settings) {
    if (settings.seats < 2 || settings.seats > maxSeats) throw Error("Two to six can play this game");
    table.seats = settings.seats;
  }

  // A shuffled deck, ready for `Deal`.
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
  // Deals the cards from the end of the deck, seat by seat. Then lays the first open card: the first one for which
  // `mayOpen` returns true, searched from the twentieth card of the draw pile downwards.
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

  // Plays a card from a hand. A player with no cards left wins at once.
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

  // Gives cards from the draw pile to a seat. It gets fewer than `count` only if the other players hold all the rest.
  void Take(int seat, std::size_t count, Random& random, auto& events) {
    if (pile.size() < count) {
      RenewPile(random);
      events.push_back(PileRenewed{});
    }
    const Cards cards = Draw(std::min(count, pile.size()));
    hands[seat].insert(hands[seat].end(), cards.begin(), cards.end());
    events.push_back(CardsTaken<Card>{seat, cards});
  }

  // Carries out a card that makes the next player draw two cards. A player who holds a card of the same value plays
  // that card instead, and the player after them must draw two cards more. The first player without such a card draws
  // them all and has the turn. If everybody has one, that is the player on the seat `starter`, who has played the first
  // of these cards. The game ends at once if such a card was somebody's last one.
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

  // Makes the player after this seat lose their turn.
  void SkipNext(int seat, auto& events) {
    const int skipped = table.NextSeat(seat);
    events.push_back(SeatSkipped{skipped});
    table.turn = table.NextSeat(skipped);
  }

 private:
  // Takes the next cards from the draw pile, in the order in which they are drawn.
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
  for (int seat = 0; seat < game.table.seats; ++seat) {
    text += "\nseat " + std::to_string(seat) + ":" + list(game.hands[seat]);
  }
  return text + "\npile:" + list(game.pile) + "\n";
}

}  // namespace veloria::rules::shedding
