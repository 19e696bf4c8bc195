#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "games/maps/OnlineDoor.h"
#include "net/realtime/rooms/RealTimeRoom.h"

namespace veloria {

// The list of rooms from which players choose their table. Online play uses this interface, and the list's screen
// implements it.
class RoomList : public Component {
 public:
  // Opens the list of rooms for a map that the player has just chosen. It is empty until the server has sent the rooms.
  virtual void Open(const OnlineGameModeInfo& map) = 0;
  // Offers the player to create a room with the same settings as the one in which they have just played.
  virtual void OfferAgain(const OwnRoom& room) = 0;
  // Waits a while for this room, and brings the player into it as soon as it exists.
  virtual void Await(const HostsRoom& room) = 0;
  virtual void Show(const std::vector<RealTimeRoomInfo>& rooms) = 0;
  // Tells the player why they couldn't enter the room that they had chosen. They may choose another one.
  virtual void ShowRefusal(const Words& why) = 0;
};

}  // namespace veloria
