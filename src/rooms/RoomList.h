#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "maps/OnlineDoor.h"
#include "realtime/rooms/RealTimeRoom.h"

namespace veloria {

// The list from which people choose their table, as online play sees it. Its screen lies above this folder.
class RoomList : public Component {
 public:
  // Shows the list of a map that has just been chosen, empty as yet.
  virtual void Open(const OnlineGameModeInfo& map) = 0;
  // The player has just played at a table that he had made on this map: he may make it anew.
  virtual void OfferAgain(const OwnRoom& room) = 0;
  virtual void Show(const std::vector<RealTimeRoomInfo>& rooms) = 0;
  // The chosen table didn't let the player in: he may choose again.
  virtual void ShowRefusal(const Words& why) = 0;
};

}  // namespace veloria
