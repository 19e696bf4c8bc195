#pragma once

#include "engine/ui/Bar.h"

namespace veloria {

// Lies on a button that can't be used again for a while after a tap, and fills the button meanwhile.
class RestingKey : public Bar {
 public:
  // Lets the button rest for so many seconds; with infinitely many it rests until it is told otherwise.
  void Rest(double seconds);

  void Update() override;
  static void Describe(Type& type);

 private:
  double seconds_ = 0;
  double endsAt_ = 0;
};

}  // namespace veloria
