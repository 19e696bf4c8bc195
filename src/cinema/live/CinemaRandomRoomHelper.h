#pragma once

#include <functional>

#include "engine/Component.h"
#include "models/room/RoomMetaData.h"

namespace veloria {

class BasePlayer;
struct RealTimeRoomInfo;

// Presents the players of a running game before the player watches it: first two of them, then the word "versus", then
// the other two.
class CinemaRandomRoomHelper : public Component {
 public:
  Ref<Object> seats;
  Ref<BasePlayer> first;
  Ref<BasePlayer> second;
  Ref<Object> vs;

  // Shows the players of the game in this room, and then calls `onDone`. Does nothing if the room's data can't be read.
  void Init(const RealTimeRoomInfo& room, std::function<void()> onDone);

  void OnEnable() override { StopAllRoutines(); }
  static void Describe(Type& type);

 private:
  Routine Present(models::RoomMetaData room, std::function<void()> onDone);
};

}  // namespace veloria
