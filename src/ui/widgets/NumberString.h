#pragma once

#include "engine/Component.h"

namespace veloria {

// Puts commas between the thousands of the number on its label.
class NumberString : public Component {
 public:
  void Start() override { SetNut(); }
  void SetNut();
};

}  // namespace veloria
