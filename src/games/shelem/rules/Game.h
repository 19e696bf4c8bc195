#pragma once

#include <variant>

#include "games/rules/Shuffle.h"
#include "games/rules/TrickTable.h"

namespace veloria::rules::shelem {

// Shelem. Two teams, seats 0 and 2 against 1 and 3, play for points. Each trick counts 5, each 5 counts 5, each 10 and
// each Ace 10. Together with the cards that the hakem puts away, that is 165 points a hand. Each player gets twelve
// cards and bids in turn, from 100 to 160 in steps of five, or Shelem, which is all 165. A player who passes bids no
// more; the last one left is hakem. If nobody bids, the cards are dealt anew. The hakem takes the four cards on the
// table and puts four cards away, which count as their first trick. The hakem leads, and their first card names the
// trump. Players follow suit as at Hokm. The hakem's team scores what it has taken if that is at least its bid.
// Otherwise it loses the bid, or with Yasa twice the bid if it has taken less than 85. The other team always scores
// what it has taken.

inline constexpr int shelemBid = 165;

struct Settings {
  int winCondition = 500;            // the points that end the game
  bool haveYasa = false;             // whether a team that bids and takes less than 85 points loses twice the bid
  bool haveScoreDifference = false;  // whether the game also ends when a team is `winCondition` points ahead
  bool operator==(const Settings&) const = default;
};

using rules::CardPlayed, rules::CardRemoved, rules::CardsDealt, rules::TrickTaken, rules::TrumpChosen;
using rules::PlayCard, rules::RemoveCard;

// The moves of the game are `RemoveCard`, `PlayCard` and `Obligate`, which is a bid. A bid of 0 means that the player
// passes, and `shelemBid` is the highest bid, which promises all points.
struct Obligate {
  int value = 0;
  bool operator==(const Obligate&) const = default;
};
using Move = std::variant<Obligate, RemoveCard, PlayCard>;

// How the hand ended for the team that had made the highest bid: it has reached its bid, has missed it, or has missed
// it by so much that it loses twice the bid (Yasa).
enum class ScoreType { Positive, Negative, Yasa };

// The events of the game. They tell what a deal or a move has caused, in the order in which a table shows it.
struct Obligated {
  int seat;
  int value;
};
struct Redealt {};  // nobody has bid, so the cards are dealt anew
struct TableCardsTaken {
  int hakem;
  int bid;
  Cards cards;
};
struct PointsTaken {
  int team;
  int points;
};
struct HandEnded {
  int team;  // the team that had made the highest bid
  int bid;
  ScoreType type;
  std::array<int, 2> taken;    // the points that each team has taken; both together are 165
  std::array<int, 2> results;  // how many points each team's total has gained or lost
};
struct GameOver {
  std::optional<int> team;  // the team that has won; missing after a draw
  // Whether the game has only ended because one team is far ahead. Neither of them has the points that win.
  bool isByDifference = false;
};
using Event = std::variant<CardsDealt, Obligated, Redealt, TableCardsTaken, CardRemoved, TrumpChosen, CardPlayed,
                           TrickTaken, PointsTaken, HandEnded, GameOver>;
using Events = std::vector<Event>;

enum class Phase { Deal, Obligation, SelectFourCard, PlayCard, Over };

// The part of the game that all players can see. `played` also contains the cards that the hakem, the player with the
// highest bid, has put away, because the computer players take them into account.
struct Table : TrickTable {
  Phase phase = Phase::Deal;
  int turn = 0;
  int bid = 0;  // the highest bid so far
  std::array<bool, 4> passed{};
  std::optional<int> hakem;
  std::array<int, 2> roundScores{};  // the points taken in this hand, by team
  std::array<int, 2> totalScores{};

  bool operator==(const Table&) const = default;
};

// The complete state of a game of Shelem. Every field may be read, but only `Deal` and `Apply` change the game.
struct Game {
  Settings settings;
  Table table;
  std::array<Cards, 4> hands;
  Cards tableCards;  // the four cards on the table, which the player with the highest bid will take

  explicit Game(Settings settings = {}) : settings(settings) {}

  // Begins a hand: deals twelve cards to each seat, beginning with the first bidder, and the last four to the table.
  Events Deal(const Cards& deck, int firstSeat);

  std::vector<Move> LegalMoves(int seat) const;
  bool IsLegal(int seat, const Move& move) const;
  // Makes a move. An illegal move throws an Error and changes nothing.
  Events Apply(int seat, const Move& move);

  bool operator==(const Game&) const = default;

 private:
  void Do(int seat, const Obligate& move, Events& events);
  void Do(int seat, const RemoveCard& move, Events& events);
  void Do(int seat, const PlayCard& move, Events& events);
  void GiveTableCardsToHakem(Events& events);
  void TakePoints(int seat, const Cards& cards, Events& events);
  void EndHand(Events& events);
};

// Converts a deck that is ordered by seats into the order in which its cards are dealt. Seat s gets the cards at the
// positions 12s to 12s+11, whoever bids first.
Cards DeckOf(const DeckOrder& order, int firstSeat);

int CalculateCardScore(Card card);
// The points of a trick, or of the cards that the player with the highest bid has put away.
int CalculateRoundScore(const Cards& cards);
// What a finished hand brings each team. `taken` holds the points by team.
HandEnded CalculateHandScore(const std::array<int, 2>& taken, int hakem, int bid, bool haveYasa);

std::string ToString(const Game& game);

}  // namespace veloria::rules::shelem
