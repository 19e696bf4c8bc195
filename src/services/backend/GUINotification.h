#pragma once

#include "engine/Component.h"

namespace veloria {

// Shows developers which server the settings name. The text beside this component says "offline" in red, or "online" in
// green. Players don't see it.
class GUINotification : public Component {
 public:
  void Awake() override;
  void Update() override;
};

}  // namespace veloria
