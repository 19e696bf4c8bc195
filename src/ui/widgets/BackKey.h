#pragma once

#include "engine/Component.h"
#include "ui/Panels.h"

namespace veloria {

class Button;

// Makes the back key press one of a popup's own buttons. So the back key can answer a question with no, instead of only
// closing the popup.
class BackKey : public Component, public BackListener {
 public:
  Ref<Button> presses;

  void OnBack() override;
  static void Describe(Type& type);
};

}  // namespace veloria
