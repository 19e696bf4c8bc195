#pragma once

#include "games/cardtable/SortCardRotation.h"
#include "games/table/Player.h"

namespace veloria {

class Text;

// A seat at a card table: its hand, and where its cards lie.
class CardPlayer : public Player {
 public:
  Ref<SortCardRotation> hand;
  Ref<Object> cardPlace;  // where its card of a trick lies
  Ref<Object> kingImage;  // the crown of the hakem
  Ref<Text> tricks;       // the number on its plate: tricks its team has taken, or cards held

  static void Describe(Type& type);
};

}  // namespace veloria
