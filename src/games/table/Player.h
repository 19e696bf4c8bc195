#pragma once

#include <string>

#include "engine/Component.h"

namespace veloria {

class BasePlayer;

// A place at a game table, with the picture and the name of the player who sits there. The player at this device has
// number 0, and the others follow to the right. For card games there is the derived class CardPlayer.
class Player : public Component {
 public:
  int index = 0;  // the number of the player's place at the table; the player at this device has 0
  std::string id;
  std::string name;

  Ref<BasePlayer> basePlayer;
  Ref<Object> turn;  // the highlight that is shown while it is this player's turn

  static void Describe(Type& type);
};

}  // namespace veloria
