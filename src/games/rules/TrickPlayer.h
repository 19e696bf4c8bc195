#pragma once

#include "games/rules/TrickMind.h"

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
  // Each of the four functions below chooses a card from a list, which runs from the lowest card to the highest and
  // isn't empty. `Shed` chooses a card for a trick that the opponents will win.
  virtual Card Shed(const Cards& cards) const { return cards.front(); }
  // `Feed` chooses a card for a trick that the player's own team will win.
  virtual Card Feed(const Cards& cards) const { return cards.front(); }
  // `Strike` chooses the card with which the player tries to win the trick.
  virtual Card Strike(const Cards& cards) const { return cards.back(); }
  // `SpareHonour` chooses a card of the led suit when the player's highest one is a King or a Queen, which may be worth
  // saving.
  virtual Card SpareHonour(const Cards& cards) const { return Second(cards); }

 private:
  Card Lead() const;
  Card FollowSuit() const;
  Card PlayVoid() const;
  Card PlayOnCut() const;

  const Cards& Discards() const { return others.empty() ? trumps : others; }
};

}  // namespace veloria::rules
