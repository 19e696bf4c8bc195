#pragma once

#include <variant>

#include "rules/TrickTable.h"

namespace veloria::rules::hokm {

// Hokm. Two teams, seats 0 and 2 against 1 and 3, play for tricks. The hakem gets the first five cards, names the trump
// (the hokm), and leads when all hold 13. Players follow suit if they can; the highest trump takes the trick, else the
// highest card of the led suit, and its player leads the next. The hand goes to the team that has seven tricks: one
// point, or for a kot, when the others have none, two, and three against the hakem's team. The hakem stays while his
// team wins.
//
// Three-seat Hokm is this same game with other card faces. In the duel, seats 0 and 1 play alone: after the trump the
// hakem puts three of his five cards away and the other two of his; then they fill their hands in turn from pairs of
// cards. One looks at the first card of a pair and keeps it, or takes the second unseen; the last pair lies open.

struct Settings {
  int seats = 4;           // 2 in the duel
  int winCondition = 7;    // points that win the game
  bool haveModes = false;  // the hakem may also choose Saras, Naras, ANaras and ASaras
  bool operator==(const Settings&) const = default;
};

using rules::CardPlayed, rules::CardRemoved, rules::CardsDealt, rules::TrickTaken, rules::TrumpChosen;
using rules::PlayCard, rules::RemoveCard;

// Moves, beside PlayCard and, in the duel, RemoveCard.
struct ChooseTrump {
  Trump trump;
  bool operator==(const ChooseTrump&) const = default;
};
struct WantCard {  // duel: the first card of the pair, or the second
  bool first;
  bool operator==(const WantCard&) const = default;
};
using Move = std::variant<ChooseTrump, PlayCard, RemoveCard, WantCard>;

// What a deal or a move caused, in the order in which a table shows it.
struct PairTaken {
  int seat;
  Card taken;
  Card dropped;
};
struct HandEnded {
  int team;
  int points;
  bool kot;
};
struct HakemChanged {
  int hakem;
};
struct GameOver {
  int team;
};
using Event = std::variant<CardsDealt, TrumpChosen, CardRemoved, PairTaken, CardPlayed, TrickTaken, HandEnded,
                           HakemChanged, GameOver>;
using Events = std::vector<Event>;

enum class Phase { Deal, Trump, Remove, Choose, Play, Over };

// What all can see.
struct Table : TrickTable {
  Phase phase = Phase::Deal;
  int hakem = 0;
  int turn = 0;
  std::array<int, 2> points{};  // by team

  // Whether the Ace of trumps lies in the trick.
  bool AHokmPlay() const;

  bool operator==(const Table&) const = default;
};

// A whole game as a value: copy it to keep a moment, compare it, play on from it. Read all of it; Deal and Apply alone
// change it.
struct Game {
  Settings settings;
  Table table;
  std::array<Cards, 4> hands;  // in the order they were dealt
  Cards stock;                 // the rest of the deck, next card first

  explicit Game(Settings settings = {}, int hakem = 0);

  // Begins a hand: five cards to each seat from the hakem on. What is left waits for the trump.
  Events Deal(Cards deck);

  // What a seat may do now; nothing when others are to move.
  std::vector<Move> LegalMoves(int seat) const;
  bool IsLegal(int seat, const Move& move) const;
  // Makes a move. Throws an Error, and changes nothing, when it is not legal.
  Events Apply(int seat, const Move& move);

  // Duel: the cards of the pair on offer that this seat can see.
  Cards Offer(int seat) const;

  bool operator==(const Game&) const = default;

 private:
  void DealRound(int count, Events& events);
  void Do(int seat, const ChooseTrump& move, Events& events);
  void Do(int seat, const PlayCard& move, Events& events);
  void Do(int seat, const RemoveCard& move, Events& events);
  void Do(int seat, const WantCard& move, Events& events);
  void StartPlay();
  void EndHand(int team, Events& events);
  bool MustRemove(int seat) const;
};

// What a finished hand is worth; `tricks` by team.
HandEnded CalculateHandScore(const std::array<int, 2>& tricks, int hakem);

// The open cards that choose the first hakem: one to each seat in turn until an Ace falls. Its seat is the hakem.
std::vector<Play> DrawHakem(const Cards& deck, int seats = 4, int firstSeat = 0);

std::string ToString(const Game& game);

}  // namespace veloria::rules::hokm
