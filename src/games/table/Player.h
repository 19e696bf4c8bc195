#pragma once

#include <string>

#include "engine/Component.h"

namespace veloria {

class BasePlayer;

// A seat at a table with all that belongs to it; card tables derive their own kind. Place 0 is the player at this
// device, the others follow to the right.
class Player : public Component {
 public:
  int index = 0;  // the number of the place
  std::string id;
  std::string name;

  Ref<BasePlayer> basePlayer;
  Ref<Object> turn;  // lit while it is this player's turn

  static void Describe(Type& type);
};

}  // namespace veloria
