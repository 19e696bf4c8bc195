#pragma once

#include "games/rules/TrickView.h"

namespace veloria::rules {

// The legal cards that a good player would consider now, at least one. Players who think ahead choose among these,
// since they would otherwise make the others at the table shake their heads now and then: their thoughts, which are
// quick and rough, may find no fault with trumping the partner's trick or with giving away a ten. `pointsOf` tells what
// a card brings to the team that takes it.
Cards SensibleCards(const TrickView& view, int (*pointsOf)(Card));

// The same as moves of a game.
template <typename Move>
std::vector<Move> SensiblePlays(const TrickView& view, int (*pointsOf)(Card)) {
  std::vector<Move> moves;
  for (const Card card : SensibleCards(view, pointsOf)) moves.push_back(PlayCard{card});
  return moves;
}

}  // namespace veloria::rules
