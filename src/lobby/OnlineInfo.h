#pragma once

#include "engine/Component.h"

namespace veloria {

class Translation;

// Explains the numbers at the top of the online lobby, for a few seconds after a tap on them.
class OnlineInfo : public Component {
 public:
  Ref<Object> onlinePlayersInfoPopup;
  Ref<Translation> onlinePlayersInfoPopupText;
  Ref<Object> pingInfoPopup;

  void SetOnlinePlayerInfoPopupText();
  void OnClickOnlinePlayersInOnlineMenu();
  void OnClickPingInOnlineMenu();

  void OnDisable() override;
  static void Describe(Type& type);

 private:
  // Only one of the explanations at the top of the lobby is shown at a time.
  Routine Show(Ref<Object> popup);

  RoutineHandle showing_;
};

}  // namespace veloria
