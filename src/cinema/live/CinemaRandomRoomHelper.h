#pragma once

#include "engine/Component.h"
#include "models/room/RoomMetaData.h"

namespace veloria {

class BasePlayer;
struct RealTimeRoomInfo;

// Presents a running table: its first two players, "versus", and the other two.
class CinemaRandomRoomHelper : public Component {
 public:
  Ref<Object> seats;
  Ref<BasePlayer> first;
  Ref<BasePlayer> second;
  Ref<Object> vs;

  // Does nothing for a table that can't be read.
  void Init(const RealTimeRoomInfo& room, std::function<void()> onDone);

  void OnEnable() override { StopAllRoutines(); }
  static void Describe(Type& type);

 private:
  Routine Present(models::RoomMetaData room, std::function<void()> onDone);
};

}  // namespace veloria
