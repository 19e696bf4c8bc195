#pragma once

#include "engine/Component.h"
#include "maps/OnlineGameModeInfo.h"
#include "online/zoruzada/ZoruZadaView.h"

namespace veloria {

class Button;
class InputField;
class Text;
class Toggle;

// What those who lead a Daro Rize room set in it. Lies on the window.
class ZoruZadaSettings : public Component {
 public:
  Ref<Object> adminSetBio;
  Ref<InputField> bio;
  Ref<Toggle> chatSwitch;
  Ref<Object> adminSettingSendRoomInChat;
  Ref<Button> adminSettingSendRoomInChatBtn;
  Ref<Text> adminSettingSendRoomInChatPriceText;

  void Open(const ZoruZadaView& room, const OnlineGameModeInfo& map);

  void SetBio();
  void SetChat(bool isEnable);
  void SendRoomInChat();

  void Update() override;
  static void Describe(Type& type);

 private:
  int postCost_ = 0;
  double postRestsUntil_ = 0;
};

}  // namespace veloria
