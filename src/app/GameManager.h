#pragma once

#include "engine/Component.h"

namespace veloria {

// Starts the game: reads the configuration before all other components of the main scene, and then starts the other
// parts of the game one after another.
class GameManager final : public Component {
 public:
  static constexpr int awakeOrder = -100;

  void Awake() override;
  void Start() override;
};

}  // namespace veloria
