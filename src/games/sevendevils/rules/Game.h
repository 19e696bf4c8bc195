#pragma once

#include <variant>

#include "games/rules/Card.h"
#include "games/rules/SheddingGame.h"

namespace veloria::rules::sevendevils {

// Zeviz Izevad, for two to six players. Each player holds five cards and, in turn, lays one that has the suit or the
// value of the top card. A Jack always fits. A player without a card that fits draws one, and may play if a card fits
// now. The first player with an empty hand wins at once. Some cards have an effect:
//   2     its player names another player, who draws a card
//   7     the next player draws two cards. If they hold a 7, that is played instead, and the player after them draws
//         four, and so on. Whoever has drawn plays on if a card fits
//   8     its player lays another card, or draws one
//   10    reverses the direction of play
//   Jack  its player names the suit to follow
//   Ace   the next player loses a turn
//
// In rooms a player may also draw once in their turn although they could play. In offline games seat 0 is the person.
// If that person's 2 gives a card to the next player, this player has drawn for their turn, and loses it if no card
// fits.

using shedding::Direction, shedding::HandSizes, shedding::Phase, shedding::Settings;

// The moves of the game: a player plays or draws a card, or makes the choice that a 2 or a Jack requires.
using PlayCard = shedding::PlayCard<Card>;
using shedding::TakeCard;
struct ChoosePlayer {  // after a 2: the player who has played it names the player who has to draw a card
  int seat;
  bool operator==(const ChoosePlayer&) const = default;
};
struct ChooseHokm {  // after a Jack: the player who has played it names the suit that must follow
  Suit suit;
  bool operator==(const ChooseHokm&) const = default;
};
using Move = std::variant<PlayCard, TakeCard, ChoosePlayer, ChooseHokm>;

// The events of the game. They tell what a deal or a move has caused, in the order in which a table shows it.
using CardsDealt = shedding::CardsDealt<Card>;
using FirstCardLaid = shedding::FirstCardLaid<Card>;
using CardPlayed = shedding::CardPlayed<Card>;
using CardsTaken = shedding::CardsTaken<Card>;
using shedding::DirectionChanged, shedding::GameOver, shedding::PileRenewed, shedding::SeatSkipped;
struct HokmChosen {
  int seat;
  Suit suit;
};
using Event = std::variant<CardsDealt, FirstCardLaid, CardPlayed, CardsTaken, PileRenewed, DirectionChanged,
                           SeatSkipped, HokmChosen, GameOver>;
using Events = std::vector<Event>;

using Table = shedding::Table<Card>;

// Whether a card has the suit or the value that must be followed, or always fits.
bool CheckCard(Card card, Card toMatch);
Cards LegalCards(Cards hand, Card toMatch);

// The complete state of a game of Zeviz Izevad. Every field may be read, but only `Deal` and `Apply` change the game.
struct Game : shedding::SheddingGame<Card> {
  // In online rooms: whether the current player has drawn a card although one of theirs would have fitted.
  bool hasDrawn = false;

  using SheddingGame::SheddingGame;

  Events Deal(Cards deck, int firstSeat, Direction direction);

  // Whether this seat's hand holds a card that fits the top card.
  bool CheckHand(int seat) const;

  std::vector<Move> LegalMoves(int seat) const;
  bool IsLegal(int seat, const Move& move) const;
  // Makes a move. `random` shuffles when the draw pile runs out. An illegal move throws an Error and changes nothing.
  Events Apply(int seat, const Move& move, Random& random);

  bool operator==(const Game&) const = default;

 private:
  void Do(int seat, const PlayCard& move, Random& random, Events& events);
  void Do(int seat, const TakeCard& move, Random& random, Events& events);
  void Do(int seat, const ChoosePlayer& move, Random& random, Events& events);
  void Do(int seat, const ChooseHokm& move, Random& random, Events& events);
  void PassTurnIfStuck();
};

}  // namespace veloria::rules::sevendevils
