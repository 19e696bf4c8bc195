#pragma once

#include <string>

#include "engine/Component.h"

namespace veloria {

class BasePlayer;

// A seat at a table with the elements that show its player; card tables derive a class of their own. Index 0 is the
// player at this device, the others follow to the right.
class Player : public Component {
 public:
  int index = 0;  // the position at the table, counted from the player at this device
  std::string id;
  std::string name;

  Ref<BasePlayer> basePlayer;
  Ref<Object> turn;  // the highlight that is shown while it is this player's turn

  static void Describe(Type& type);
};

}  // namespace veloria
