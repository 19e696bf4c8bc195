#pragma once

#include "engine/Component.h"

namespace veloria {

// Shows developers in the text beside it which server the settings name: "offline" in red, "online" in green. Players
// don't see it.
class GUINotification : public Component {
 public:
  void Awake() override;
  void Update() override;
};

}  // namespace veloria
