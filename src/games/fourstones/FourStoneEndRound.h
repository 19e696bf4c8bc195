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
  using Points = std::array<int, 3>;  // the points of the cards that count, of the Rubies and of the sweeps

  // Lays all that a side has won into its half of the panel, still out of sight, and gives the points.
  static Points InitEndRound(Object& half, const CardDeck& deck, rules::fourstones::Won won);
  // Lets one row after the other appear while the points add up.
  Routine CountUp(Points own, Points other);
};

}  // namespace veloria
