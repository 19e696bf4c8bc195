#pragma once

#include <array>
#include <optional>

#include "games/rules/Blow.h"
#include "games/rules/Seats.h"
#include "games/rules/Trump.h"

namespace veloria::rules {

struct Play {
  int seat = 0;
  Card card;
  bool operator==(const Play&) const = default;
};

// The cards of one trick in the order in which they were played. The first card led the trick.
using Trick = std::vector<Play>;

// Whether a hand may play any card. That is so when nothing was led yet, or when the hand holds no card of the led
// suit. Otherwise it must follow suit.
bool CanIPlay(const Cards& hand, const Trick& trick);
bool CheckCard(const Cards& hand, const Trick& trick, Card card);
Cards LegalCards(const Cards& hand, const Trick& trick);

// The card that wins the trick so far, with its player: the highest trump or, if no trump was played, the highest card
// of the led suit.
const Play& Winner(const Trick& trick, Trump trump);

// A move that exists in several trick games: the player puts a card away before the play begins.
struct RemoveCard {
  Card card;
  bool operator==(const RemoveCard&) const = default;
};

// Why a card was played: it led the trick, followed suit, cut the trick with a trump, or was thrown away.
enum class PlayKind { Lead, Follow, Cut, Discard };

// The events of a trick game. They tell the table on the screen what to show.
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
  bool holdsTrick;  // whether the card that was just played is the best one in the trick so far
};
struct TrickTaken {
  int seat;
};

// The ace of trumps shines, and a trump strikes if it cuts the trick and holds it. Other cards hit if they take the
// trick over, or if they lead it as the highest of their suit.
Blow BlowOf(const CardPlayed& play, Trump trump);

// What one player remembers about the suits of the partner and the opponents. A suit is marked as broken when somebody
// has run out of it, or has played a high card of it without winning the trick.
struct Memory {
  std::array<bool, suitCount> friendBreak{};
  std::array<bool, suitCount> opponentBreak{};
  bool needHokm = false;  // whether this player has asked their partner to lead trumps, by leading one

  bool operator==(const Memory&) const = default;
};

// What all players can see at the table of a trick game. A computer player knows this and its own hand, and nothing
// else.
struct TrickTable {
  int seats = 4;
  // How many tricks win a hand. At Shelem, where points decide, this only tells computer players when a hand is late.
  int tricksToWin = 7;
  std::optional<Trump> trump;
  Trick trick;
  std::vector<Play> played;      // every card played in this hand, with those of the current trick
  std::array<int, 2> tricks{};   // how many tricks each team has won in this hand
  std::array<Memory, 4> memory;  // what each player remembers about the suits of the others

  int NextSeat(int seat) const { return (seat + 1) % seats; }
  // The seat of a player's partner, who sits opposite. For a seat without a partner, this is the seat itself.
  int FindFriend(int seat) const { return (seat + 2) % seats; }
  int SumRound() const { return tricks[0] + tricks[1]; }
  // How hard the last card of the present trick has come down.
  Blow LastBlow() const { return trick.empty() ? Blow::Lands : BlowOf(LastPlayed(), *trump); }
  int Value(Card card) const { return trump ? GetValue(card, *trump) : card.value; }

  // Lays a card on the table, and updates what the other players remember about this player's suits.
  CardPlayed Put(int seat, Card card);
  // Gives the full trick to the seat that won it.
  TrickTaken TakeTrick();
  // Clears the table for the next hand.
  void ClearHand();

  bool operator==(const TrickTable&) const = default;

 private:
  CardPlayed LastPlayed() const;
  void NoteBreak(int seat, Suit suit);
};

}  // namespace veloria::rules
