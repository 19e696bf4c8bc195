/*
 * Gives the screen names, roles and players from a room's records without copying the moment,
 * which must therefore outlive the view.
 */
#include "games/online/zoruzada/ZoruZadaView.h"

#include "base/FindBy.h"

namespace veloria {

ZoruZadaView::ZoruZadaView(const RoomMoment& now)
    : now(now),
      setup(now.records.Get<models::zoruzada::RoomStaticData>()),
      state(now.records.Get<models::zoruzada::RoomDynamicData>()),
      players(now.records.Get<models::RoomPlayersData>()),
      donations(now.records.Get<models::RoomPlayerDonationData>()),
      remaining(now.records.NumberOf("room_remaining_time_data", 0)) {}

Words ZoruZadaView::ShownName(const std::string& roomName) {
  // "ZoruZada-Sara" is shown as "Sara's room", while other names look the same in both languages.
  if (!roomName.starts_with(givenName)) return Words::Same(roomName);
  const std::string maker = roomName.substr(givenName.size());
  return {.fa = "اتاق " + maker, .en = maker + "'s room"};
}

ZoruZadaView::Role ZoruZadaView::RoleOf(std::string_view player) const {
  // Comes first, so a creator or admin who isn't among the speakers is a listener here, although
  // IsLeader still accepts them. Someone who is both creator and admin counts as the creator.
  if (!IsSpeaker(player)) return Role::Listener;
  return player == state.creatorId ? Role::Creator : player == state.adminId ? Role::Admin : Role::Speaker;
}

const models::RoomOnlinePlayer* ZoruZadaView::FindPlayer(std::string_view id) const {
  return FindBy(players.onlinePlayers, &models::RoomOnlinePlayer::playerId, id);
}

}  // namespace veloria
