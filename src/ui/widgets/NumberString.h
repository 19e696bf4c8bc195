#pragma once

#include "engine/Component.h"

namespace veloria {

// Writes the number on its label with commas between the thousands.
class NumberString : public Component {
 public:
  void Start() override { SetNut(); }
  void SetNut();
};

}  // namespace veloria
