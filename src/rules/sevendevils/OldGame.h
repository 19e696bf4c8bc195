#pragma once

#include "rules/sevendevils/Game.h"

namespace veloria::rules::sevendevils {

// Zeviz Izevad by its old rules, which hold at the match server's tables. Each player holds seven cards, and one deck
// serves for the whole game, except for its last card. The other differences from `Game` are:
//   - a Jack must fit like any other card; the next player may follow its suit or play any Jack
//   - a player without a card that fits draws one, and the turn passes on
//   - a 2 costs only the player whom it names a card; after an 8 nobody draws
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

  std::optional<Draw> owed;  // cards that a player must draw before any other move
  std::size_t penalty = 0;   // the number of cards that the current player draws unless they pass the penalty on
  int steps = 0;             // the number of moves so far; a message that names another number comes too late
  // How many cards of each suit each seat has held in the whole game.
  std::array<std::array<int, suitCount>, shedding::maxSeats> held{};

  using SheddingGame::SheddingGame;

  // Deals the cards in the order of the deck, beginning with the first seat.
  Events Deal(const Cards& deck, int firstSeat, Direction direction = Direction::UnClockwise);

  bool Fits(Card card) const { return card.suit == table.toMatch.suit || card.value == table.toMatch.value; }
  bool CheckHand(int seat) const;
  // The cards that a player must draw now, if there are any.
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
  // Carries out the special effect of the card that was just played.
  void DoWhatTheCardSays(Events& events);
  void PassTurn(int seat);
};

}  // namespace veloria::rules::sevendevils
