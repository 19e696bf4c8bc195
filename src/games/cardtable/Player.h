#pragma once

#include <string>

#include "engine/Component.h"
#include "games/cardtable/SortCardRotation.h"

namespace veloria {

class BasePlayer;
class Text;

// A seat at the card table with all that belongs to it. Seat 0 is the player at this device; the others follow to the
// right, so that partners sit opposite.
class Player : public Component {
 public:
  int index = 0;
  std::string id;
  std::string name;
  bool isBot = false;

  Ref<BasePlayer> basePlayer;
  Ref<Object> turn;  // lit while it is to move
  Ref<SortCardRotation> hand;
  Ref<Object> cardPlace;  // where its card of a trick lies
  Ref<Object> kingImage;  // the crown of the hakem
  Ref<Text> tricks;       // how many it has taken

  static void Describe(Type& type);
};

}  // namespace veloria
