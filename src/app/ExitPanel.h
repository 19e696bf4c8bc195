#pragma once

#include "engine/Component.h"

namespace veloria {

class Translation;

// The question whether the player wants to leave the game. Tells them what they can look forward to.
class ExitPanel : public Component {
 public:
  Ref<Translation> comeBack;

  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
