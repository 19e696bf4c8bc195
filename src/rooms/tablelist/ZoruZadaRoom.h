#pragma once

#include "rooms/tablelist/VIP_Room.h"

namespace veloria {

// The row of a talk room. It shows who leads the room, who speaks there, and how many others have come.
class ZoruZadaRoom : public VIP_Room {
 public:
  Ref<Text> zoruZadaInRoomPlayers;
  Ref<Text> roomBio;
  Ref<Object> adminBtn;

  void SetData(const ListedRoom& room) override;
  void OnClickAdminBtn() { joinUnseen(room_); }
  static void Describe(Type& type);
};

}  // namespace veloria
