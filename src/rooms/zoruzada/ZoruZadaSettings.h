#pragma once

#include "engine/Component.h"
#include "games/maps/OnlineGameModeInfo.h"
#include "games/online/zoruzada/ZoruZadaView.h"

namespace veloria {

class InputField;
class CooldownButton;
class Toggle;
class Translation;

// The window with the settings of a Daro Rize room, for the members who lead it.
class ZoruZadaSettings : public Component {
 public:
  Ref<Object> adminSetBio;
  Ref<InputField> bio;
  Ref<Toggle> chatSwitch;
  Ref<Object> adminSettingSendRoomInChat;
  Ref<CooldownButton> adminSettingSendRoomInChatBtn;
  Ref<Object> ticket;
  Ref<Translation> adminSettingSendRoomInChatPriceText;

  void Open(const ZoruZadaView& room, const OnlineGameModeInfo& map);

  void SetBio();
  void SetChat(bool isEnable);
  void SendRoomInChat();

  static void Describe(Type& type);

 private:
  int postCost_ = 0;
};

}  // namespace veloria
