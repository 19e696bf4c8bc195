/*
 * Fills a snapshot of the local player and their room from the realtime service.
 */
#include "games/online/room/RoomMoment.h"

#include "net/realtime/rooms/RevavIzodaroRealTime.h"

namespace veloria {

RoomMoment::RoomMoment(const RevavIzodaroRealTime& service) {
  if (const auto& player = service.LocalPlayer()) localPlayerId = player->id;
  const auto& room = service.CurrentRoom();
  // Without a room only the player's id is set, and the empty room id marks this.
  if (!room) return;
  roomId = room->id;
  roomType = room->type;
  records = RoomRecords(room->properties);
  if (const RealTimePlayer* const member = room->FindPlayer(localPlayerId)) {
    joinOrder = member->joinOrder;
    playerRecords = RoomRecords(member->properties);
  }
}

}  // namespace veloria
