#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

// Lets a white light run over the ring of beads around the player whose turn it is, every few seconds.
class TurnLight : public Component {
 public:
  // Called when the light begins a round. While nobody touches the game, only the first round of a turn counts.
  Event<> begins;

  void OnEnable() override;
  static void Describe(Type& type);

 private:
  Routine Run();
};

}  // namespace veloria
