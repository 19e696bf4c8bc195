#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "maps/OnlineDoor.h"
#include "realtime/rooms/RealTimeRoom.h"

namespace veloria {

// The list from which people choose their table, as online play sees it. The screen of the list derives from this
// class.
class RoomList : public Component {
 public:
  // Shows the list of rooms for a map that the player has just chosen; the list is still empty then.
  virtual void Open(const OnlineGameModeInfo& map) = 0;
  // Offers players to make the same table again that they had made on this map, and at which they have just played.
  virtual void OfferAgain(const OwnRoom& room) = 0;
  virtual void Show(const std::vector<RealTimeRoomInfo>& rooms) = 0;
  // Tells why the chosen table didn't let the player in; they may choose again.
  virtual void ShowRefusal(const Words& why) = 0;
};

}  // namespace veloria
