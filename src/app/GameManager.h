#pragma once

#include "engine/Component.h"

namespace veloria {

// The root of the main scene: reads the configuration before anyone else wakes, then starts the subjects one after the
// other. Each of them is reached by its own header.
class GameManager final : public Component {
 public:
  static constexpr int awakeOrder = -100;

  void Awake() override;
  void Start() override;
};

}  // namespace veloria
