#pragma once

#include "rules/sevendevils/Game.h"

namespace veloria::rules::sevendevils {

// Zeviz Izevad by its old rules, which are those of the match server's tables. All hold seven cards and play on with
// one deck, but for its last card. What is another game here:
//   - a Jack must fit as any card; behind it, the next may follow its suit or play any Jack
//   - a player with no card that fits draws one, and has had his turn
//   - a 2 costs nobody but the player it names a card; behind an 8 nobody draws
//   - a player who gets a 7 and holds one has the turn, and answers with any card that fits: another 7 hands on the
//     penalty with two cards more; else he draws it all before his card does what it is for. A player who holds none
//     draws at once, and plays
//   - used cards go back unshuffled, the earliest on top
//
// Every draw is a move of whoever is on turn, also when it is somebody else who has to draw. Nothing is left to chance:
// a deal and the moves that follow it make one game, wherever it is played.
struct OldGame : shedding::SheddingGame<Card> {
  struct Draw {
    int seat;
    std::size_t count;
    bool operator==(const Draw&) const = default;
  };

  std::optional<Draw> owed;  // before anything else
  std::size_t penalty = 0;   // that whoever is on turn answers
  int steps = 0;             // so many have been made: what is said of another one comes too late
  std::array<std::array<int, suitCount>, shedding::maxSeats> held{};  // of each suit, by each seat, in the whole game

  using SheddingGame::SheddingGame;

  // In the order in which they are dealt, from the first seat on.
  Events Deal(const Cards& deck, int firstSeat, Direction direction = Direction::UnClockwise);

  bool Fits(Card card) const { return card.suit == table.toMatch.suit || card.value == table.toMatch.value; }
  bool CheckHand(int seat) const;
  // The draw that is the only thing to do now.
  std::optional<Draw> DueDraw() const;

  std::vector<Move> LegalMoves(int seat) const;
  bool IsLegal(int seat, const Move& move) const;
  // Throws an Error, and changes nothing, when the move is not legal.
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
  // What the top card is for.
  void DoWhatTheCardSays(Events& events);
  void PassTurn(int seat);
};

}  // namespace veloria::rules::sevendevils
