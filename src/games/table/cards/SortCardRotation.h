#pragma once

#include "engine/Component.h"

namespace veloria {

class Card;

// Arranges the cards of a hand as a fan: along the upper part of a wide circle, each card turned to match.
class SortCardRotation : public Component {
 public:
  float radius = 1060;
  float step = 5.6f;     // the angle between two neighbouring cards when there is enough room, in degrees
  float spread = 28.3f;  // the angle that the fan of a full hand may cover, in degrees
  float grow = 0;        // how much larger the cards of a small hand are drawn, as a fraction of their size
  float lift = 30;       // how far playable cards are raised out of the hand
  float size = 1;
  float speed = 4;
  float delay = 0.02f;  // when the cards of a hand move one after the other, the seconds between two of them

  // Moves the cards of the hand to their positions, one after the other. If `flips` is set, each card is first turned
  // by `tilt` degrees about its upright axis, and then turns back.
  void ChangePos(float tilt = 0, bool flips = false);
  // Arranges the hand again, all cards at once.
  void Settle();
  // Gathers the cards into one pile that is turned by these degrees.
  void ResetPos(float rot);
  // The visible cards of the hand, in their order.
  std::vector<Card*> Cards() const;

  static void Describe(Type& type);

 private:
  Routine SortRotation(float tilt, bool flips);
  // How far a card stands out of the hand.
  float Rise(const Card& card) const;
  void Lay(Card& card, int place, int count) const;

  RoutineHandle sorting_;
};

}  // namespace veloria
