#pragma once

#include "rules/TrickMind.h"

namespace veloria::rules {

// How a computer player of a trick game chooses a card. This class plays for tricks alone. Games in which cards carry
// points derive from it and say which of several suitable cards is played.
class TrickPlayer : protected TrickMind {
 public:
  using TrickMind::TrickMind;
  virtual ~TrickPlayer() = default;

  // The card to play now; always a legal one. The hand must not be empty.
  Card Choose() const;

 protected:
  // The four functions below pick a card from a list that is not empty and runs from the lowest card to the highest.
  // `Shed` picks a card for a trick that the opponents take.
  virtual Card Shed(const Cards& cards) const { return cards.front(); }
  // `Feed` picks a card for a trick that the player's own team takes.
  virtual Card Feed(const Cards& cards) const { return cards.front(); }
  // `Strike` picks the card that is to win the trick.
  virtual Card Strike(const Cards& cards) const { return cards.back(); }
  // `SpareHonour` picks a card of the led suit when the hand holds its King or Queen.
  virtual Card SpareHonour(const Cards& cards) const { return Second(cards); }

 private:
  Card Lead() const;
  Card FollowSuit() const;
  Card PlayVoid() const;
  Card PlayOnCut() const;

  const Cards& Skips() const { return others.empty() ? trumps : others; }
};

}  // namespace veloria::rules
