#pragma once

#include <variant>

#include "rules/Card.h"
#include "rules/shedding/SheddingGame.h"

namespace veloria::rules::sevendevils {

// Zeviz Izevad, for two to six players. Each holds five cards and lays one in turn that has the suit or the value of
// the top card; a Jack fits always. A player with none that fits draws one, and may go on if he now can. The first
// empty hand wins at once. Some cards do more:
//   2     its player names another, who draws a card
//   7     the next player draws two; a 7 of his own is played for him instead, and the one after draws four, and so on.
//         The one who drew plays on if he can
//   8     its player lays another card, or draws one
//   10    turns the direction of play
//   Jack  its player names the suit to follow
//   Ace   the next player loses a turn
//
// In rooms a player may also draw once in his turn though he could play. At home seat 0 is the person; the next player
// who gets a card by that seat's 2 has drawn for his turn, and loses it if he still can't play.

using shedding::Direction, shedding::HandSizes, shedding::Phase, shedding::Settings;

// Moves.
using PlayCard = shedding::PlayCard<Card>;
using shedding::TakeCard;
struct ChoosePlayer {  // after a 2
  int seat;
  bool operator==(const ChoosePlayer&) const = default;
};
struct ChooseHokm {  // after a Jack
  Suit suit;
  bool operator==(const ChooseHokm&) const = default;
};
using Move = std::variant<PlayCard, TakeCard, ChoosePlayer, ChooseHokm>;

// What a deal or a move caused, in the order in which a table shows it.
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

// Whether a card may be played on the table's suit and value.
bool CheckCard(Card card, Card toMatch);
Cards LegalCards(Cards hand, Card toMatch);

// A whole game as a value. Read all of it; Deal and Apply alone change it.
struct Game : shedding::SheddingGame<Card> {
  bool hasDrawn = false;  // in a room: the player drew in this turn though he could play

  using SheddingGame::SheddingGame;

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
  void Do(int seat, const ChoosePlayer& move, Random& random, Events& events);
  void Do(int seat, const ChooseHokm& move, Random& random, Events& events);
  void PassTurnIfStuck();
};

}  // namespace veloria::rules::sevendevils
