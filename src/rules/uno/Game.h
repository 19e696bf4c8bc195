#pragma once

#include <variant>

#include "rules/shedding/SheddingGame.h"
#include "rules/uno/Card.h"

namespace veloria::rules::uno {

// Uno, for two to six players. Each holds five cards and lays one in turn that has the color or the value of the top
// card; Black cards fit always. A player with none that fits draws one and waits for his next turn. The first empty
// hand wins at once. Some cards do more:
//   Switch        turns the direction of play
//   +2            the next player draws two and loses his turn; a +2 of his own is played for him instead, and the one
//                 after draws four, and so on
//   Ban           the next player loses his turn
//   change color  its player names the color to follow
//   +4            the same, and the next player draws four, but keeps his turn

using shedding::Direction, shedding::HandSizes, shedding::Phase, shedding::Settings;

// Moves.
using PlayCard = shedding::PlayCard<Card>;
using shedding::TakeCard;
struct ChooseColor {  // after a Black card
  Color color;
  bool operator==(const ChooseColor&) const = default;
};
using Move = std::variant<PlayCard, TakeCard, ChooseColor>;

// What a deal or a move caused, in the order in which a table shows it.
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

// Whether a card may be played on the table's color and value.
bool CheckCard(Card card, Card toMatch);
Cards LegalCards(Cards hand, Card toMatch);

// A whole game as a value. Read all of it; Deal and Apply alone change it.
struct Game : shedding::SheddingGame<Card> {
  using SheddingGame::SheddingGame;

  // The first open card is never Black, and has no effect.
  Events Deal(Cards deck, int firstSeat, Direction direction);

  // Whether a card of this seat fits.
  bool CheckHand(int seat) const { return !LegalCards(hands[seat], table.toMatch).empty(); }

  std::vector<Move> LegalMoves(int seat) const;
  bool IsLegal(int seat, const Move& move) const;
  // Makes a move; chance is needed when the draw pile runs short. Throws an Error, and changes nothing, when it is not
  // legal.
  Events Apply(int seat, const Move& move, Random& random);

  bool operator==(const Game&) const = default;

 private:
  void Do(int seat, const PlayCard& move, Random& random, Events& events);
  void Do(int seat, const TakeCard& move, Random& random, Events& events);
  void Do(int seat, const ChooseColor& move, Random& random, Events& events);
};

}  // namespace veloria::rules::uno
