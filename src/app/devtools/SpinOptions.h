#pragma once

#include "engine/Component.h"

namespace veloria {

// Developers' buttons that open the wheel of fortune and the game's log.
class SpinOptions : public Component {
 public:
  Ref<Object> console;  // the panel with the game's log; empty until it was opened

  // Opens the wheel of fortune, which can be spun even if the player has already used today's spin.
  void ShowSpin();
  void ShowConsole();
  static void Describe(Type& type);
};

}  // namespace veloria
