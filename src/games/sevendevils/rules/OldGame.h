#pragma once

#include <optional>

#include "games/sevendevils/rules/Game.h"

namespace veloria::rules::sevendevils {

// Zeviz Izevad by its old rules, which hold at the match server's tables. Each player holds seven cards, and one deck
// serves for the whole game, except for its last card. The other differences from `Game` are:
//   - a Jack must fit like any other card; the next player may follow its suit or play any Jack
//   - a player without a card that fits draws one, and the turn passes on
//   - after a 2 only the player who was named draws a card; after an 8 nobody draws
//   - a player who is given a 7 and holds a 7 has the turn, and answers with any card that fits. Another 7 passes the
//     penalty on with two more cards; otherwise the player draws all cards of the penalty before their own card takes
//     effect. A player who holds no 7 draws at once, and then plays
//   - played cards go back into the draw pile unshuffled, the earliest on top
//
// Every draw is a move of the current player, even if another player has to draw the card. Nothing is left to chance,
// so the deal and the moves give the same game wherever they are played.
struct OldGame : shedding::SheddingGame<Card> {
  struct Draw {
    int seat;
    std::size_t count;
    bool operator==(const Draw&) const = default;
  };

  std::optional<Draw> owed;  // the cards that a player must draw before anybody can make another move
  std::size_t penalty = 0;   // how many cards the current player must draw because of a 7, unless they play a 7, too
  // The number of moves so far; the message with a move contains this number, so that late messages are recognized.
  int steps = 0;
  // How many cards of each suit each player has got in the whole game.
  std::array<std::array<int, suitCount>, shedding::maxSeats> held{};

  using SheddingGame::SheddingGame;

  // Deals the cards in the order of the deck, beginning with the first seat.
  Events Deal(const Cards& deck, int firstSeat, Direction direction = Direction::UnClockwise);

  bool Fits(Card card) const { return card.suit == table.toMatch.suit || card.value == table.toMatch.value; }
  bool CheckHand(int seat) const;
  // Who must draw cards now, and how many. Empty if nobody must.
  std::optional<Draw> DueDraw() const;

  std::vector<Move> LegalMoves(int seat) const;
  bool IsLegal(int seat, const Move& move) const;
  // Makes a move. An illegal move throws an Error and changes nothing.
  Events Apply(int seat, const Move& move);

  bool operator==(const OldGame&) const = default;

 private:
  void Do(const PlayCard& move, Events& events);
  void Do(const TakeCard& move, Events& events);
  void Do(const ChoosePlayer& move, Events& events);
  void Do(const ChooseHokm& move, Events& events);

  void Give(int seat, const Cards& cards);
  void DrawCards(Draw draw, Events& events);
  void ReturnUsedCards(Events& events);
  // Carries out the special effect of the card that was just played, such as the reversed direction after a 10.
  void DoWhatTheCardSays(Events& events);
  void PassTurn(int seat);
};

}  // namespace veloria::rules::sevendevils
