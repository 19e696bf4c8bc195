#pragma once

#include "engine/Component.h"
#include "games/online/zoruzada/ZoruZadaView.h"

namespace veloria {

class BasePlayer;

// The window with everything that can be done about a member of a Daro Rize room, such as sending them out.
class ZoruZadaMemberWindow : public Component {
 public:
  Ref<BasePlayer> adminPanelClickedAvatar;
  Ref<Object> adminPanelSetSpeaker, adminPanelSetListener;
  Ref<Object> adminPanelEnableAdmin, adminPanelDisableAdmin;
  Ref<Object> adminPanelKick, adminPanelBan;

  void Open(const models::RoomOnlinePlayer& player, const ZoruZadaView& room);

  void SetSpeaker();
  void SetListener();
  void EnableAdmin();
  void DisableAdmin();
  void Kick();
  void Ban();
  void VoiceReport();

  static void Describe(Type& type);

 private:
  void Close();

  std::string member_;
  std::string name_;
};

}  // namespace veloria
