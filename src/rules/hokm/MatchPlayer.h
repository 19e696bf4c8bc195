#pragma once

#include "rules/TrickMind.h"

namespace veloria::rules::hokm {

// How the computer chooses its cards online. It leads its Aces at once, keeps its trumps for later than the one at
// home, and leaves little to chance.
class MatchPlayer : TrickMind {
 public:
  using TrickMind::TrickMind;

  // A legal card. The hand must not be empty.
  Card Choose() const;

 private:
  Card Lead() const;
  Card FollowSuit() const;
  Card PlayVoid() const;

  // The least that can be thrown away.
  Card Skip() const { return others.empty() ? trumps.front() : others.front(); }
};

}  // namespace veloria::rules::hokm
