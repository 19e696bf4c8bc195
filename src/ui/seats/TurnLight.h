#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

// Lets a white light run over the ring of beads around the player whose turn it is, every few seconds until nobody has
// touched the game for a while.
class TurnLight : public Component {
 public:
  // Called when the light begins a round.
  Event<> begins;

  void OnEnable() override;
  static void Describe(Type& type);

 private:
  Routine Run();
};

}  // namespace veloria
