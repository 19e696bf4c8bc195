#pragma once

#include "games/rules/TrickTable.h"

namespace veloria::rules {

// What a computer player of a trick game knows before it plays: its own hand, and what all players can see at the
// table. The lists `led`, `trumps` and `others` run from the lowest card to the highest.
class TrickMind {
 public:
  TrickMind(const TrickTable& table, int seat, const Cards& hand, Random& random);

 protected:
  // How many players have laid a card in the present trick before this player. For the last player of a trick this is
  // always 3, even if fewer than four play.
  int TurnNum() const { return turnNum_; }
  bool Ours() const { return ours_; }
  // Whether one of the teams needs only one more trick to win the hand.
  bool LastRound() const { return std::max(table_.tricks[0], table_.tricks[1]) == table_.tricksToWin - 1; }
  // Whether so many tricks are over that one more would do for a team that had won them all.
  bool IsLate() const { return table_.SumRound() >= table_.tricksToWin - 1; }
  // Whether at most two more tricks can follow, whoever wins them.
  bool IsNearlyOver() const { return table_.SumRound() >= 2 * table_.tricksToWin - 3; }
  int CardsCount() const { return static_cast<int>(hand.size()); }
  // How many trumps the player held when the play began.
  int HokmCount() const;
  Suit LedSuit() const { return table_.trick.front().card.suit; }
  int SumCardsPlayed(Suit suit) const;
  // Whether the Ace of a suit has been played.
  bool AcePlayed(Suit suit) const;
  bool FriendNeedsHokm() const { return table_.memory[table_.FindFriend(seat_)].needHokm; }
  bool OpponentBreakCard(Card card) const { return Me().opponentBreak[static_cast<int>(card.suit)]; }
  // A card of a suit of which the partner has probably run out, but not the opponents. The partner may win it with a
  // trump.
  std::optional<Card> BreakCard() const;
  // The lowest card that is no trump and of whose suit the opponents probably haven't run out, so that they can't beat
  // it with a trump.
  std::optional<Card> SafeSkipCard() const;

  int Value(Card card) const { return table_.Value(card); }
  int TopValue(const Cards& cards) const { return Value(cards.back()); }
  // The second highest card of a list, or its only card.
  static Card Second(const Cards& cards) { return cards[cards.size() > 1 ? cards.size() - 2 : 0]; }
  // The lowest card of a list that is higher than `value`.
  std::optional<Card> LowestAbove(const Cards& cards, int value) const;
  // Decides at random whether the computer player takes a risk: true three times in ten.
  bool Dares() const { return random_.Range(0, 10) >= 7; }
  bool FlipsCoin() const { return random_.Range(0, 2) == 1; }

  const Cards& hand;
  Cards led;     // the cards in the computer player's hand that have the suit that was led
  Cards trumps;  // the trumps in the computer player's hand; empty in the modes without trumps
  Cards others;  // the cards in the computer player's hand that are no trumps

  int bestLed = 0;    // the highest card on the table that has the led suit, or 0
  int bestTrump = 0;  // the highest trump in this trick if another suit was led, or 0

 private:
  const Memory& Me() const { return table_.memory[seat_]; }

  const TrickTable& table_;
  const int seat_;
  Random& random_;
  int turnNum_ = 0;
  bool ours_ = false;
};

}  // namespace veloria::rules
