#pragma once

#include "engine/Component.h"
#include "ui/Panels.h"

namespace veloria {

class Button;

// Lets the back key press one of a popup's own buttons. So a question is answered with no instead of just closing.
class BackKey : public Component, public BackListener {
 public:
  Ref<Button> presses;

  void OnBack() override;
  static void Describe(Type& type);
};

}  // namespace veloria
