#pragma once

#include "engine/Component.h"
#include "ui/Panels.h"

namespace veloria {

class Translation;

// Explains the numbers at the top of the online lobby, for a few seconds after a tap on them.
class OnlineInfo : public Component, public BackStep {
 public:
  Ref<Object> onlinePlayersInfoPopup;
  Ref<Translation> onlinePlayersInfoPopupText;
  Ref<Object> pingInfoPopup;

  void SetOnlinePlayerInfoPopupText();
  void OnClickOnlinePlayersInOnlineMenu();
  void OnClickPingInOnlineMenu();
  bool StepBack() override;

  void OnDisable() override;
  static void Describe(Type& type);

 private:
  // Only one of the explanations at the top of the lobby is shown at a time.
  Routine Show(Ref<Object> popup);

  RoutineHandle showing_;
};

}  // namespace veloria
