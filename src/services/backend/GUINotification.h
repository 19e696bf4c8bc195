#pragma once

#include "engine/Component.h"

namespace veloria {

// Shows developers in the text beside it which server the settings name: "offline" in red, "online" in green.
class GUINotification : public Component {
 public:
  void Update() override;
};

}  // namespace veloria
