#pragma once

#include "games/cardtable/SortCardRotation.h"
#include "games/table/Player.h"

namespace veloria {

class Text;

// A seat at a card table: its hand, and the places for its cards.
class CardPlayer : public Player {
 public:
  Ref<SortCardRotation> hand;
  Ref<Object> cardPlace;  // where the seat's card of a trick lies
  Ref<Object> kingImage;  // the crown of the hakem
  Ref<Text> tricks;       // the number on the seat's plate: tricks its team has taken, or cards it holds

  static void Describe(Type& type);
};

}  // namespace veloria
