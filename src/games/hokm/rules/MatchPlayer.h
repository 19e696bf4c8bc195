#pragma once

#include "games/rules/TrickMind.h"

namespace veloria::rules::hokm {

// How computer players choose their cards at the match server's Hokm tables. Unlike those of offline games, they play
// their Aces as soon as they lead a trick, save their trumps for longer, and leave little to chance. In online rooms
// these are their habits, from which they depart when thinking ahead shows a better card.
class MatchPlayer : TrickMind {
 public:
  using TrickMind::TrickMind;

  // The card to play now; always a legal one. The hand must not be empty.
  Card Choose() const;

 private:
  Card Lead() const;
  Card FollowSuit() const;
  Card PlayVoid() const;

  // The least valuable card of the hand. It is played when the player can't win the trick, or doesn't have to.
  Card Skip() const { return others.empty() ? trumps.front() : others.front(); }
};

}  // namespace veloria::rules::hokm
