#pragma once

#include "engine/Component.h"

namespace veloria {

// Quick ways to the wheel of fortune, and to the log on the screen.
class SpinOptions : public Component {
 public:
  Ref<Object> console;  // the log, once it was opened

  // Opens the wheel. It can be turned again, even if today's spin was used.
  void ShowSpin();
  void ShowConsole();
  static void Describe(Type& type);
};

}  // namespace veloria
