#pragma once

#include "games/table/Player.h"
#include "games/table/cards/SortCardRotation.h"

namespace veloria {

class Text;

// A seat at a card table: the player's hand, and the positions of their cards.
class CardPlayer : public Player {
 public:
  Ref<SortCardRotation> hand;
  Ref<Object> cardPlace;  // the position on the table for the card that this player plays into a trick
  Ref<Object> kingImage;  // the crown that marks the hakem
  Ref<Text> tricks;       // the number beside the player's name: tricks taken by their team, or cards in their hand

  static void Describe(Type& type);
};

}  // namespace veloria
