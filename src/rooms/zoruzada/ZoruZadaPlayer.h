#pragma once

#include "games/online/zoruzada/ZoruZadaView.h"
#include "rooms/voice/VoiceMark.h"
#include "ui/lists/PooledList.h"

namespace veloria {

// A member of a Daro Rize room, in which people talk. Speakers are shown on the stage, all others among the listeners.
class ZoruZadaPlayer : public Component {
 public:
  Ref<Object> zoruZadaCreator;
  Ref<Object> zoruZadaAdmin;
  Ref<VoiceMark> mark;

  void Show(const models::RoomOnlinePlayer& player, const ZoruZadaView& room);
  void SetData(const models::RoomOnlinePlayer& player);
  const std::string& Id() const { return id_; }
  void OnClickAvatar();
  void MuteOtherPlayer();

  void Update() override;
  static void Describe(Type& type);

 private:
  std::string id_;
  bool isSpeaker_ = false;
};

// The list of a talk room's members who only listen, five in a row.
class ZoruZadaListenersController
    : public PooledList<models::RoomOnlinePlayer, ZoruZadaPlayer, &models::RoomOnlinePlayer::playerId> {};

}  // namespace veloria
