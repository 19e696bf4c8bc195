#pragma once

#include "rules/TrickMind.h"

namespace veloria::rules {

// How a computer player of a trick game chooses its card. As it stands it plays for tricks alone; where cards carry
// points, a game overrides which of several cards it picks.
class TrickPlayer : protected TrickMind {
 public:
  using TrickMind::TrickMind;
  virtual ~TrickPlayer() = default;

  // A legal card. The hand must not be empty.
  Card Choose() const;

 protected:
  // Each picks from a list that is not empty and runs from low to high.
  // A card for a trick that the others take,
  virtual Card Shed(const Cards& cards) const { return cards.front(); }
  // one for a trick that the player's own side takes,
  virtual Card Feed(const Cards& cards) const { return cards.front(); }
  // one that is to take the trick,
  virtual Card Strike(const Cards& cards) const { return cards.back(); }
  // and one of a led suit whose King or Queen is at hand.
  virtual Card SpareHonour(const Cards& cards) const { return Second(cards); }

 private:
  Card Lead() const;
  Card FollowSuit() const;
  Card PlayVoid() const;
  Card PlayOnCut() const;

  const Cards& Skips() const { return others.empty() ? trumps : others; }
};

}  // namespace veloria::rules
