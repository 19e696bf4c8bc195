#pragma once

#include "engine/Component.h"
#include "games/cardtable/CardFaces.h"
#include "rules/fourstones/Game.h"

namespace veloria {

// The result of a round: what each side has won, and how many points that brings.
class FourStoneEndRound : public Component {
 public:
  Ref<Object> ours;
  Ref<Object> theirs;

  // Shows the result for some seconds, or until the player taps it away, with the cards as they lay on the table.
  Routine Show(CardDeck deck, rules::fourstones::Won own, rules::fourstones::Won other);
  void Close() { GetObject().SetActive(false); }

  static void Describe(Type& type);

 private:
  // Three sums of points: for the cards that count, for the Rubies and for the sweeps.
  using Points = std::array<int, 3>;

  // Puts all cards that a team has won into its half of the panel, still invisible, and returns their points.
  static Points InitEndRound(Object& half, const CardDeck& deck, rules::fourstones::Won won);
  // Shows the rows of won cards one after the other while the points add up.
  Routine CountUp(Points own, Points other);
};

}  // namespace veloria
