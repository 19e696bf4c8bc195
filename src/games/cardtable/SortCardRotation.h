#pragma once

#include "engine/Component.h"

namespace veloria {

class Card;

// Lays the cards below its object out as a fan: on the upper part of a wide circle, each card turned along with it.
class SortCardRotation : public Component {
 public:
  float radius = 1060;
  float step = 5.6f;     // degrees between two cards when there is room
  float spread = 28.3f;  // degrees that a full hand may take
  float grow = 0;        // how much larger cards are drawn when they lie a full step apart
  float lift = 30;       // how far playable cards stand out
  float size = 1;
  float speed = 4;
  float delay = 0.02f;  // seconds between the starts of two cards

  // Lays the hand out again, card by card. With `flips`, each card is first turned by `tilt` about its upright axis.
  void ChangePos(float tilt = 0, bool flips = false);
  // Lays the hand out again, all cards at once.
  void Settle();
  // Gathers the cards into one pile that is turned by these degrees.
  void ResetPos(float rot);
  // The cards that are shown, in the order in which they lie.
  std::vector<Card*> Cards() const;

  static void Describe(Type& type);

 private:
  Routine SortRotation(float tilt, bool flips);
  void Lay(Card& card, int place, int count) const;

  RoutineHandle sorting_;
};

}  // namespace veloria
