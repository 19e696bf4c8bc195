#pragma once

#include <array>
#include <optional>

#include "rules/Seats.h"
#include "rules/Trump.h"

namespace veloria::rules {

struct Play {
  int seat = 0;
  Card card;
  bool operator==(const Play&) const = default;
};

// The cards of one trick in the order they were played; the first one led it.
using Trick = std::vector<Play>;

// Whether a hand may play any card: nothing is led, or it holds none of the led suit. Otherwise it must follow suit.
bool CanIPlay(const Cards& hand, const Trick& trick);
bool CheckCard(const Cards& hand, const Trick& trick, Card card);
Cards LegalCards(const Cards& hand, const Trick& trick);

// The play that takes the trick as it lies: the highest trump, else the highest card of the led suit.
const Play& Winner(const Trick& trick, Trump trump);

// A move that the trick games have in common, beside PlayCard.
struct RemoveCard {  // puts a card away before the play
  Card card;
  bool operator==(const RemoveCard&) const = default;
};

// How a card came to the table: it led, followed suit, cut with a trump, or was thrown away.
enum class PlayKind { Lead, Follow, Cut, Discard };

// What happened, for a table to show.
struct CardRemoved {
  int seat;
  Card card;
};
struct TrumpChosen {
  int seat;
  Trump trump;
};
struct CardPlayed {
  int seat;
  Card card;
  PlayKind kind;
  bool holdsTrick;  // it is the best card of the trick so far
};
struct TrickTaken {
  int seat;
};

// What the others' plays told a seat about their hands, by suit. "Broken" suits are those that a seat ran out of, or
// gave a high card to in vain.
struct Memory {
  std::array<bool, suitCount> friendBreak{};
  std::array<bool, suitCount> opponentBreak{};
  bool needHokm = false;  // this seat asked for trumps by leading one

  bool operator==(const Memory&) const = default;
};

// What lies open at a table where tricks are taken. With its own hand, this is all that a player may know.
struct TrickTable {
  int seats = 4;
  std::optional<Trump> trump;
  Trick trick;
  std::vector<Play> played;      // every card played in this hand, the current trick included
  std::array<int, 2> tricks{};   // taken in this hand, by team
  std::array<Memory, 4> memory;  // by seat

  int NextSeat(int seat) const { return (seat + 1) % seats; }
  // The seat opposite; a seat without a partner gets itself.
  int FindFriend(int seat) const { return (seat + 2) % seats; }
  int SumRound() const { return tricks[0] + tricks[1]; }
  int Value(Card card) const { return trump ? GetValue(card, *trump) : card.value; }

  // Lays a card and lets the others take note of it.
  CardPlayed Put(int seat, Card card);
  // Gives the full trick to the seat that won it.
  TrickTaken TakeTrick();
  // An empty table for the next hand.
  void ClearHand();

  bool operator==(const TrickTable&) const = default;

 private:
  void NoteBreak(int seat, Suit suit);
};

}  // namespace veloria::rules
