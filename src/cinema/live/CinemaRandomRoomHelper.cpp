/*
 * Shows up to four players of a room in pairs, with a pause after each step, and then calls the
 * given function.
 */
#include "cinema/live/CinemaRandomRoomHelper.h"

#include "engine/Describe.h"
#include "player/OwnId.h"
#include "rooms/tablelist/ListedRoom.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(CinemaRandomRoomHelper)

void CinemaRandomRoomHelper::Describe(Type& type) { VELORIA_FIELDS(CinemaRandomRoomHelper, seats, first, second, vs); }

void CinemaRandomRoomHelper::Init(const RealTimeRoomInfo& room, std::function<void()> onDone) {
  const auto read = ListedRoom::Read(room, OwnId());
  if (!read) return;
  // A presentation that is still running ends here, and its onDone is never called.
  StopAllRoutines();
  StartRoutine(Present(read->meta, std::move(onDone)));
}

// Takes the room by value, as the routine goes on after Init has returned.
Routine CinemaRandomRoomHelper::Present(models::RoomMetaData room, std::function<void()> onDone) {
  constexpr float step = 2;
  const auto& players = room.orderedRoomOnlinePlayers;
  // Only full pairs are shown: 4 players give pairs 0 and 2, 3 players just pair 0, and fewer than
  // 2 lead straight to onDone.
  for (std::size_t pair = 0; pair + 1 < std::min<std::size_t>(players.size(), 4); pair += 2) {
    if (pair > 0) {
      vs->SetActive(true);
      seats->SetActive(false);
      co_await Seconds(step);
    }
    vs->SetActive(false);
    first->PlayerSetup(players[pair], {});
    second->PlayerSetup(players[pair + 1], {});
    seats->SetActive(true);
    co_await Seconds(step);
  }
  if (onDone) onDone();
}

}  // namespace veloria
