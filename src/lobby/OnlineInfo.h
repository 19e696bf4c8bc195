#pragma once

#include "engine/Component.h"

namespace veloria {

class Translation;

// Explains for a few seconds the numbers at the top of the online lobby, after a tap on one of them.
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
  // One takes the place of the other.
  Routine Show(Ref<Object> popup);

  RoutineHandle showing_;
};

}  // namespace veloria
