#pragma once

#include "engine/Component.h"

namespace veloria {

class Toggle;

// The popup behind the table's menu button: sounds, and the way out with what it costs.
class InGameSetting : public Component {
 public:
  Ref<Toggle> music;
  Ref<Toggle> effects;
  Ref<Object> leaveWarningTitle;           // the game is lost
  Ref<Object> leaveSettledTitle;           // the game is over and paid
  Ref<Object> leaveWarningTitleCanRejoin;  // it can go on later

  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
