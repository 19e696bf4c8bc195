#pragma once

#include "engine/Component.h"

namespace veloria {

class Translation;

// The free place on the table while it is the player's turn. While a card of his is raised, it says how that is played.
class TurnPlace : public Component {
 public:
  Ref<Translation> label;

  void OnEnable() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  void Show();

  bool isRaised_ = false;
};

}  // namespace veloria
