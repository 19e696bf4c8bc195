/*
 * Fills the row of a talk room. SetData replaces the base class's version entirely, so the state,
 * rules and own-game parts of a table's row are never set here. It still stores the room in the
 * shared `room_`, which JoinRoom and OnClickAdminBtn later pass on.
 */
#include "rooms/tablelist/ZoruZadaRoom.h"

#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/Language.h"
#include "games/online/zoruzada/ZoruZadaView.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(ZoruZadaRoom)

void ZoruZadaRoom::Describe(Type& type) {
  VELORIA_FIELDS(ZoruZadaRoom, roomNameTxt, passwordLock, places, players, zoruZadaInRoomPlayers, roomBio, adminBtn);
  VELORIA_OPERATIONS(ZoruZadaRoom, JoinRoom, OnClickAdminBtn);
}

void ZoruZadaRoom::SetData(const ListedRoom& room) {
  room_ = room;
  roomNameTxt->text = Present(ZoruZadaView::ShownName(room.meta.roomName));
  passwordLock->SetActive(room.NeedsPassword());
  roomBio->text = room.talk->bio;
  // `joinUnseen` must be set before SetData runs. Hiding the button is what keeps OnClickAdminBtn
  // from calling an empty function.
  adminBtn->SetActive(joinUnseen != nullptr);
  // Sorts the people in a talk room: first its creator, then its admin, the speakers, and the listeners.
  const auto rank = [&](const models::RoomOnlinePlayer* player) {
    const auto& speakers = room.talk->speakerPlayerIds;
    if (player->playerId == room.talk->creatorId) return 0;
    if (player->playerId == room.talk->adminId) return 1;
    return std::ranges::find(speakers, player->playerId) != speakers.end() ? 2 : 3;
  };
  std::vector<const models::RoomOnlinePlayer*> people;
  int others = 0;
  for (const models::RoomOnlinePlayer& player : room.people) {
    people.push_back(&player);
    if (rank(&player) > 1) ++others;
  }
  // A stable sort leaves people of equal rank in the room's own order: ranks 3, 0, 2, 3 become 0,
  // 2, 3, 3, with the two listeners unswapped.
  std::ranges::stable_sort(people, {}, rank);
  for (std::size_t i = 0; i < places.size(); ++i) {
    places[i]->SetActive(i < people.size());
    if (i >= people.size()) continue;
    players[i]->PlayerSetup(*people[i], {.name = false, .creator = rank(people[i]) == 0});
    players[i]->GetObject().Get("zoruZadaAdmin").SetActive(rank(people[i]) == 1);
  }
  // Speakers and listeners are counted even if their pictures are shown: a creator, an admin and
  // five more people give "+ 5".
  zoruZadaInRoomPlayers->text = others > 0 ? "+ " + std::to_string(others) : "";
}

}  // namespace veloria
