#pragma once

#include "engine/Component.h"

namespace veloria {

// Gives the number on its label commas between the thousands.
class NumberString : public Component {
 public:
  void Start() override { SetNut(); }
  void SetNut();
};

}  // namespace veloria
