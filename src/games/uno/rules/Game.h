#pragma once

#include <variant>

#include "games/rules/SheddingGame.h"
#include "games/uno/rules/Card.h"

namespace veloria::rules::uno {

// Uno, for two to six players. Each player holds five cards and, in turn, lays one that has the color or the value of
// the top card. Black cards always fit. A player without a card that fits draws one, and the turn passes on. The first
// player with an empty hand wins at once. Some cards have an effect:
//   Switch        reverses the direction of play
//   +2            the next player draws two cards and loses their turn. If they hold a +2, that is played instead, and
//                 the player after them draws four, and so on
//   Ban           the next player loses their turn
//   change color  its player names the color to follow
//   +4            its player names the color to follow, and the next player draws four cards, but keeps their turn

using shedding::Direction, shedding::HandSizes, shedding::Phase, shedding::Settings;

// The moves of the game: a player plays or draws a card, or names a color after a Black card.
using PlayCard = shedding::PlayCard<Card>;
using shedding::TakeCard;
struct ChooseColor {  // after a Black card: the player who has played it names the color that must follow
  Color color;
  bool operator==(const ChooseColor&) const = default;
};
using Move = std::variant<PlayCard, TakeCard, ChooseColor>;

// The events of the game. They tell what a deal or a move has caused, in the order in which a table shows it.
using CardsDealt = shedding::CardsDealt<Card>;
using FirstCardLaid = shedding::FirstCardLaid<Card>;
using CardPlayed = shedding::CardPlayed<Card>;
using CardsTaken = shedding::CardsTaken<Card>;
using shedding::DirectionChanged, shedding::GameOver, shedding::PileRenewed, shedding::SeatSkipped;
struct ColorChosen {
  int seat;
  Color color;
};
using Event = std::variant<CardsDealt, FirstCardLaid, CardPlayed, CardsTaken, PileRenewed, DirectionChanged,
                           SeatSkipped, ColorChosen, GameOver>;
using Events = std::vector<Event>;

using Table = shedding::Table<Card>;

// Whether a card has the color or the value that must be followed, or is Black.
bool CheckCard(Card card, Card toMatch);
Cards LegalCards(Cards hand, Card toMatch);

// The complete state of a game of Uno. Every field may be read, but only `Deal` and `Apply` change the game.
struct Game : shedding::SheddingGame<Card> {
  using SheddingGame::SheddingGame;

  // Begins the game. The first open card is never Black, and has no effect.
  Events Deal(Cards deck, int firstSeat, Direction direction);

  // Whether this seat's hand holds a card that fits the top card.
  bool CheckHand(int seat) const;

  std::vector<Move> LegalMoves(int seat) const;
  bool IsLegal(int seat, const Move& move) const;
  // Makes a move. `random` shuffles the cards when the draw pile runs short. An illegal move throws an Error and
  // changes nothing.
  Events Apply(int seat, const Move& move, Random& random);

  bool operator==(const Game&) const = default;

 private:
  void Do(int seat, const PlayCard& move, Random& random, Events& events);
  void Do(int seat, const TakeCard& move, Random& random, Events& events);
  void Do(int seat, const ChooseColor& move, Random& random, Events& events);
};

}  // namespace veloria::rules::uno
