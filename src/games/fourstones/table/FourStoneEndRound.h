#pragma once

#include "engine/Component.h"
#include "games/fourstones/rules/Game.h"
#include "games/table/cards/CardFaces.h"

namespace veloria {

// The panel that is shown after each round of Four Stones: the cards that each team has won, and their points.
class FourStoneEndRound : public Component {
 public:
  Ref<Object> ours;
  Ref<Object> theirs;

  // Shows the result of a round for some seconds, or until the player taps it away. `deck` has the pictures of the
  // cards.
  Routine Show(CardDeck deck, rules::fourstones::Won own, rules::fourstones::Won other);
  void Close() { GetObject().SetActive(false); }

  static void Describe(Type& type);

 private:
  // The points of a team in three parts: for single cards, for many cards of the suit Ruby, and for sweeps, which are
  // captures that clear the table.
  using Points = std::array<int, 3>;

  // Fills one half of the panel with the cards that a team has won. They are invisible at first. Returns the team's
  // points.
  static Points InitEndRound(Object& half, const CardDeck& deck, rules::fourstones::Won won);
  // Shows the rows of won cards one after the other while the points add up.
  Routine CountUp(Points own, Points other);
};

}  // namespace veloria
