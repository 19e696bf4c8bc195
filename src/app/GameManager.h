#pragma once

#include "engine/Component.h"

namespace veloria {

// The root of the main scene. It reads the configuration before any other component is woken, and then starts the parts
// of the game one after another.
class GameManager final : public Component {
 public:
  static constexpr int awakeOrder = -100;

  void Awake() override;
  void Start() override;
};

}  // namespace veloria
