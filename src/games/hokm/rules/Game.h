#pragma once

#include <variant>

#include "games/rules/TrickTable.h"

namespace veloria::rules::hokm {

// Hokm. Two teams, seats 0 and 2 against 1 and 3, play for tricks. The hakem gets the first five cards, names the trump
// (the hokm), and leads when all hold 13 cards. Players follow suit if they can. The highest trump wins the trick;
// without trumps the highest card of the led suit does. The winner leads the next trick. The hand goes to the team that
// has won seven tricks, for one point. If the other team has won none, that is a kot: two points, or three against the
// hakem's team. The hakem stays hakem while their team wins.
//
// Three-player Hokm is the same game with other card faces. In the duel, seats 0 and 1 play alone: once the trump is
// named, the hakem puts three of their five cards away, and the opponent two. Then both fill their hands in turn from
// pairs of cards. A player looks at the first card of a pair and keeps it, or takes the second card unseen. The last
// pair lies open.

struct Settings {
  int seats = 4;           // the number of players: four, or two in a duel
  int winCondition = 7;    // the points that win the game
  bool haveModes = false;  // whether the player who names the trump may also choose to play without one
  bool operator==(const Settings&) const = default;
};

using rules::CardPlayed, rules::CardRemoved, rules::CardsDealt, rules::TrickTaken, rules::TrumpChosen;
using rules::PlayCard, rules::RemoveCard;

// The moves of the game are `PlayCard` and `ChooseTrump`; in a duel also `RemoveCard` and `WantCard`.
struct ChooseTrump {
  Trump trump;
  bool operator==(const ChooseTrump&) const = default;
};
struct WantCard {  // a move in a duel: the player keeps the first card of a pair, or takes the second one instead
  bool first;
  bool operator==(const WantCard&) const = default;
};
using Move = std::variant<ChooseTrump, PlayCard, RemoveCard, WantCard>;

// The events of the game. They tell what a deal or a move has caused, in the order in which a table shows it.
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

// The part of the game that all players can see, without the hands and the undealt cards.
struct Table : TrickTable {
  Phase phase = Phase::Deal;
  int hakem = 0;
  int turn = 0;
  std::array<int, 2> points{};  // the points of the finished hands, by team

  // Whether the Ace of trumps lies in the current trick.
  bool AHokmPlay() const;

  bool operator==(const Table&) const = default;
};

// The complete state of a game of Hokm. It can be copied and compared, and a copy can be played on. Every field may be
// read, but only `Deal` and `Apply` change the game.
struct Game {
  Settings settings;
  Table table;
  std::array<Cards, 4> hands;  // the cards of each seat, in the order in which they were dealt
  Cards stock;                 // the undealt cards; the first one is dealt next

  explicit Game(Settings settings = {}, int hakem = 0);

  // Begins a hand: deals five cards to each seat, beginning with the hakem. The rest is dealt when they have named the
  // trump.
  Events Deal(Cards deck);

  // What a seat may do now. The list is empty while other players are to move.
  std::vector<Move> LegalMoves(int seat) const;
  bool IsLegal(int seat, const Move& move) const;
  // Makes a move. An illegal move throws an Error and changes nothing.
  Events Apply(int seat, const Move& move);

  // In a duel, players choose from pairs of cards. This returns the cards of the present pair that the player on this
  // seat can see.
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

// The points that a finished hand brings. `tricks` holds the tricks by team.
HandEnded CalculateHandScore(const std::array<int, 2>& tricks, int hakem);

// Finds out who is the first hakem. Each seat gets an open card in turn until an Ace comes, which makes its player the
// hakem. Returns these open cards.
std::vector<Play> DrawHakem(const Cards& deck, int seats = 4, int firstSeat = 0);

std::string ToString(const Game& game);

}  // namespace veloria::rules::hokm
