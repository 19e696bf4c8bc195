#pragma once

#include "rules/TrickMind.h"

namespace veloria::rules::hokm {

// How computer players choose their cards at online tables. Unlike those of offline games they lead their Aces at once,
// save their trumps for longer, and leave little to chance.
class MatchPlayer : TrickMind {
 public:
  using TrickMind::TrickMind;

  // The card to play now; always a legal one. The hand must not be empty.
  Card Choose() const;

 private:
  Card Lead() const;
  Card FollowSuit() const;
  Card PlayVoid() const;

  // The least valuable card of the hand, for tricks that the player can't or needn't win.
  Card Skip() const { return others.empty() ? trumps.front() : others.front(); }
};

}  // namespace veloria::rules::hokm
