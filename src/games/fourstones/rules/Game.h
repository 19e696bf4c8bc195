#pragma once

#include <array>
#include <optional>
#include <variant>

#include "games/fourstones/rules/Capture.h"
#include "games/rules/Seats.h"

namespace veloria::rules::fourstones {

// Four Stones, for two players or two teams of two. Four cards lie open, and each player holds four. In turn, each
// player plays a card, which takes others from the table if it can:
//   a numeral   takes one to four numerals that make 11 with it; an Ace counts 1
//   a picture   a King takes a King, a Queen takes a Queen
//   a Jack      takes everything but the pictures
// A player who can take in several ways chooses one. A card that takes nothing stays on the table. When all hands are
// empty, a new set of four cards each is dealt, and the hakem leads again. The round ends with the deck. What still
// lies on the table then goes to the player who took cards last, and each team scores what it has won:
//   every Ace and every Jack 1, the 2 of Ruby 2, the 10 of Emerald 3, seven Rubies or more 7
//   each Soor (a capture that clears the table) 5, except one made by a Jack or in the last set
// The next seat is then hakem. After the last round the higher total wins.

struct Settings {
  int seats = 4;                 // the number of players, two or four
  int rounds = 1;                // the number of rounds in a game
  float minCap = 0, maxCap = 3;  // how evenly shuffling spreads the suits over the hands; see `FillShuffleDeck`
  bool operator==(const Settings&) const = default;
};

// The moves of the game are `PlayCard` and `TakeCards`. With `TakeCards` a player chooses what to take when their card
// can take others in several ways; the order of the chosen cards doesn't matter.
struct TakeCards {
  Cards cards;
  bool operator==(const TakeCards&) const = default;
};
using Move = std::variant<PlayCard, TakeCards>;

// The events of the game. They tell what a deal or a move has caused, in the order in which a table shows it.
struct SetStarted {
  int set;
  bool isLast;
};
struct TableLaid {
  Cards cards;
};
struct CardPlayed {
  int seat;
  Card card;
};
struct Soor {
  int seat;
};
struct CardsTaken {  // the cards that a player wins: the played card first, or those left at the end of a round
  int seat;
  Cards cards;
};
struct RoundEnded {
  std::array<int, 2> scores;  // the points that each team gets for the round
};
struct GameOver {
  std::optional<int> team;  // the team that has won; missing after a draw
};
using Event = std::variant<SetStarted, CardsDealt, TableLaid, CardPlayed, Soor, CardsTaken, RoundEnded, GameOver>;
using Events = std::vector<Event>;

enum class Phase { Deal, Play, Choose, Over };

// What a team has won in a round.
struct Won {
  Cards cards;
  int soors = 0;
  bool operator==(const Won&) const = default;
};

int CalculateScore(const Won& won);

// The part of the game that all players can see, without the hands and the undealt cards.
struct Table {
  int seats = 4;
  Phase phase = Phase::Deal;
  int hakem = 0;
  int turn = 0;
  int round = 1;
  int set = 1;
  // The open cards in the order in which they were laid on the table. While a player chooses which cards to take, the
  // last one is the card that they have just played.
  Cards cards;
  std::array<Won, 2> won;       // what each team has won in this round; kept until the next round is dealt
  std::array<int, 2> points{};  // the points of the finished rounds, by team
  int lastWinner = 0;           // the seat that was the last to take cards; it gets what is left at the round's end

  int NextSeat(int seat) const { return (seat + 1) % seats; }
  bool IsLastSet() const { return set == 12 / seats; }

  bool operator==(const Table&) const = default;
};

// The complete state of a game of Four Stones. It can be copied and compared, and a copy can be played on. Every field
// may be read, but only `Deal` and `Apply` change the game. The only exception is `stock`, which may be shuffled once
// more.
struct Game {
  Settings settings;
  Table table;
  std::array<Cards, 4> hands;
  Cards stock;  // the undealt cards; the last one is dealt next

  explicit Game(Settings settings = {}, int hakem = 0);

  // A shuffled deck, ready for `Deal`.
  Cards NewDeck(Random& random) const;
  // Begins a round: deals the first hands, then the open cards.
  Events Deal(Cards deck);

  // What a seat may do now. The list is empty while other players are to move.
  std::vector<Move> LegalMoves(int seat) const;
  bool IsLegal(int seat, const Move& move) const;
  // Makes a move. An illegal move throws an Error and changes nothing.
  Events Apply(int seat, const Move& move);
  // Ends the turn of a player who has left while choosing which cards to take. They take nothing, and their card stays
  // on the table.
  Events ForgoChoice();

  bool operator==(const Game&) const = default;

 private:
  void DealHands(Events& events);
  void LayTable(Events& events);
  void Do(int seat, const PlayCard& move, Events& events);
  void Do(int seat, const TakeCards& move, Events& events);
  void EndTurn(Events& events);
  void EndRound(Events& events);
};

std::string ToString(const Game& game);

}  // namespace veloria::rules::fourstones
