#pragma once

#include "rules/TrickTable.h"

namespace veloria::rules {

// What a computer player of a trick game weighs before it plays: its hand sorted out, and what the table tells it. All
// card lists run from the lowest card to the highest.
class TrickMind {
 public:
  TrickMind(const TrickTable& table, int seat, const Cards& hand, Random& random);

 protected:
  // The place in the trick: 0 leads and 3 plays last, also where fewer than four play.
  int TurnNum() const { return turnNum_; }
  bool Ours() const { return ours_; }
  int SumRound() const { return table_.SumRound(); }
  // One team needs one more trick.
  bool LastRound() const { return table_.tricks[0] == 6 || table_.tricks[1] == 6; }
  int CardsCount() const { return static_cast<int>(hand.size()); }
  // The trumps this seat had when the play began.
  int HokmCount() const;
  Suit LedSuit() const { return table_.trick.front().card.suit; }
  int SumCardsPlayed(Suit suit) const;
  // The Ace of a suit is out of play.
  bool AcePlayed(Suit suit) const;
  bool FriendNeedsHokm() const { return table_.memory[table_.FindFriend(seat_)].needHokm; }
  bool OpponentBreakCard(Card card) const { return Me().opponentBreak[static_cast<int>(card.suit)]; }
  // The first card of a suit that the partner can win and the opponents cannot.
  std::optional<Card> BreakCard() const;
  // The lowest card, no trump, of a suit that the opponents are not known to break.
  std::optional<Card> SafeSkipCard() const;

  int Value(Card card) const { return table_.Value(card); }
  int TopValue(const Cards& cards) const { return Value(cards.back()); }
  // The second highest; the only one of a single card.
  static Card Second(const Cards& cards) { return cards[cards.size() > 1 ? cards.size() - 2 : 0]; }
  // The lowest card above a value.
  std::optional<Card> LowestAbove(const Cards& cards, int value) const;
  // True three times in ten.
  bool Dares() const { return random_.Range(0, 10) >= 7; }
  bool FlipsCoin() const { return random_.Range(0, 2) == 1; }

  const Cards& hand;
  Cards led;     // cards of the led suit
  Cards trumps;  // empty in the modes without trumps
  Cards others;  // all but the trumps

  int bestLed = 0;    // the highest card of the led suit on the table, 0 when there is none
  int bestTrump = 0;  // the highest trump that cut this trick, 0 when none did

 private:
  const Memory& Me() const { return table_.memory[seat_]; }

  const TrickTable& table_;
  const int seat_;
  Random& random_;
  int turnNum_ = 0;
  bool ours_ = false;
};

}  // namespace veloria::rules
