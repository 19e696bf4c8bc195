#pragma once

#include "engine/ui/Bar.h"

namespace veloria {

// Lies on a key that has to rest after it was used, and fills it meanwhile.
class RestingKey : public Bar {
 public:
  // With endless seconds it rests until it is told otherwise.
  void Rest(double seconds);

  void Update() override;
  static void Describe(Type& type);

 private:
  double seconds_ = 0;
  double endsAt_ = 0;
};

}  // namespace veloria
