#pragma once

#include <variant>

#include "rules/Shuffle.h"
#include "rules/TrickTable.h"

namespace veloria::rules::shelem {

// Shelem. Two teams, seats 0 and 2 against 1 and 3, play for points: each trick counts 5, each 5 counts 5, each 10 and
// Ace 10; with the cards put away that is 165 a hand. All get twelve cards and bid in turn, from 100 to 160 in fives,
// or Shelem, all 165. A player who passes is out; the last one left is hakem. If nobody bids, the cards are dealt anew.
// The hakem takes the four table cards and puts four cards away, which count as his first trick. He leads, and his
// first card names the trump. Suits are followed as in Hokm. The bidders score what they took if it is their bid or
// more, else they lose the bid, or with Yasa twice the bid if they took less than 85; the others always score what they
// took.

inline constexpr int shelemBid = 165;

struct Settings {
  int winCondition = 500;            // points that end the game
  bool haveYasa = false;             // less than 85 points lose the bid twice
  bool haveScoreDifference = false;  // being so many points ahead ends the game too
  bool operator==(const Settings&) const = default;
};

using rules::CardPlayed, rules::CardRemoved, rules::CardsDealt, rules::TrickTaken, rules::TrumpChosen;
using rules::PlayCard, rules::RemoveCard;

// Moves, beside RemoveCard and PlayCard. A value of 0 passes, `shelemBid` is Shelem.
struct Obligate {
  int value = 0;
  bool operator==(const Obligate&) const = default;
};
using Move = std::variant<Obligate, RemoveCard, PlayCard>;

// How the bid ended for the bidders.
enum class ScoreType { Positive, Negative, Yasa };

// What a deal or a move caused, in the order in which a table shows it.
struct Obligated {
  int seat;
  int value;
};
struct Redealt {};  // nobody has bid: deal anew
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
  int team;  // of the hakem
  int bid;
  ScoreType type;
  std::array<int, 2> taken;    // 165 together
  std::array<int, 2> results;  // what the totals gained
};
struct GameOver {
  std::optional<int> team;  // none: a draw
};
using Event = std::variant<CardsDealt, Obligated, Redealt, TableCardsTaken, CardRemoved, TrumpChosen, CardPlayed,
                           TrickTaken, PointsTaken, HandEnded, GameOver>;
using Events = std::vector<Event>;

enum class Phase { Deal, Obligation, SelectFourCard, PlayCard, Over };

// What all can see. The cards put away are among `played` too: the computer players reckon with them.
struct Table : TrickTable {
  Phase phase = Phase::Deal;
  int turn = 0;
  int bid = 0;  // the highest so far
  std::array<bool, 4> passed{};
  std::optional<int> hakem;
  std::array<int, 2> roundScores{};  // points taken in this hand, by team
  std::array<int, 2> totalScores{};

  bool operator==(const Table&) const = default;
};

// A whole game as a value. Read all of it; Deal and Apply alone change it.
struct Game {
  Settings settings;
  Table table;
  std::array<Cards, 4> hands;
  Cards tableCards;  // the four that wait for the hakem

  explicit Game(Settings settings = {}) : settings(settings) {}

  // Begins a hand: twelve cards to each seat from the first bidder on, the last four to the table.
  Events Deal(const Cards& deck, int firstSeat);

  std::vector<Move> LegalMoves(int seat) const;
  bool IsLegal(int seat, const Move& move) const;
  // Makes a move. Throws an Error, and changes nothing, when it is not legal.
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

// The deck that deals an order laid out by seat: seat s gets 12s to 12s+11, whoever is first.
Cards DeckOf(const DeckOrder& order, int firstSeat);

int CalculateCardScore(Card card);
// What a trick is worth, or the cards put away.
int CalculateRoundScore(const Cards& cards);
// What a finished hand is worth: `taken` are the points by team.
HandEnded CalculateHandScore(const std::array<int, 2>& taken, int hakem, int bid, bool haveYasa);

std::string ToString(const Game& game);

}  // namespace veloria::rules::shelem
