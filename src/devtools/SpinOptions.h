#pragma once

#include "engine/Component.h"

namespace veloria {

// Short ways to the wheel, and to the log on the screen.
class SpinOptions : public Component {
 public:
  Ref<Object> console;  // since it was first asked for

  // It can be turned again, whatever the day's spin has become.
  void ShowSpin();
  void ShowConsole();
  static void Describe(Type& type);
};

}  // namespace veloria
