#pragma once

#include <functional>

#include "games/rules/QuickHand.h"
#include "games/rules/TrickView.h"

namespace veloria::rules {

// What the players of a trick game play for.
struct TrickStakes {
  // The hand ends as soon as a team has so many tricks.
  int tricksToWin = 13;
  // What a card brings to the team that takes it.
  int (*pointsOf)(Card) = [](Card) { return 0; };
  // How good the end of a hand is for a team. `taken` holds all tricks of the hand, but only those card points that
  // come with the present trick and later ones.
  std::function<double(const Taken& taken, int team)> worth;
  // How much worse the end is if the player has now lost a ten or a five to the others. Partners don't forgive that.
  double lostGift = 0;
};

// Chooses a card by thinking ahead: deals the hidden cards as they may lie, plays each sensible card to the end of the
// hand, and does so for `deals` deals. `habit` is the card that the player would choose without thinking. They leave
// their habit only for a card that is clearly better on average. Otherwise chance would decide between cards that are
// nearly as good, and partners would see nonsense. With no deals, they play by habit as far as it is sensible.
Card ThinkAhead(const TrickView& view, Card habit, const TrickStakes& stakes, int deals, Random& random);

}  // namespace veloria::rules
