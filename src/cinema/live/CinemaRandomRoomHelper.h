#pragma once

#include "engine/Component.h"
#include "models/room/RoomMetaData.h"

namespace veloria {

class BasePlayer;
struct RealTimeRoomInfo;

// Introduces a running table: first two of its players, then "versus", then the other two.
class CinemaRandomRoomHelper : public Component {
 public:
  Ref<Object> seats;
  Ref<BasePlayer> first;
  Ref<BasePlayer> second;
  Ref<Object> vs;

  // Shows the players. Does nothing if the table's record can't be read.
  void Init(const RealTimeRoomInfo& room, std::function<void()> onDone);

  void OnEnable() override { StopAllRoutines(); }
  static void Describe(Type& type);

 private:
  Routine Present(models::RoomMetaData room, std::function<void()> onDone);
};

}  // namespace veloria
