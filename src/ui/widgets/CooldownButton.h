#pragma once

#include "engine/ui/Bar.h"

namespace veloria {

// Disables a button for some time after a tap, and shows the remaining time by filling the button.
class CooldownButton : public Bar {
 public:
  // Disables the button for this many seconds. With an infinite number it stays disabled until another call.
  void DisableFor(double seconds);

  void Update() override;

 private:
  double seconds_ = 0;
  double endsAt_ = 0;
};

}  // namespace veloria
