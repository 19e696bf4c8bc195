/*
 * Answers who holds which role in a room and whether one more may speak, reading straight from the
 * moment's records. The view holds references, so it must not outlive the moment it was made from.
 */
#include "online/zoruzada/ZoruZadaView.h"

#include "base/FindBy.h"

namespace veloria {

ZoruZadaView::ZoruZadaView(const RoomMoment& now)
    : now(now),
      setup(now.records.Get<models::zoruzada::RoomStaticData>()),
      state(now.records.Get<models::zoruzada::RoomDynamicData>()),
      players(now.records.Get<models::RoomPlayersData>()),
      donations(now.records.Get<models::RoomPlayerDonationData>()),
      remaining(now.records.NumberOf("room_remaining_time_data", 0)) {}

bool ZoruZadaView::IsSpeaker(std::string_view player) const {
  return std::ranges::any_of(state.speakerPlayerIds, [&](const models::Text& id) { return id == player; });
}

ZoruZadaView::Role ZoruZadaView::RoleOf(std::string_view player) const {
  if (!IsSpeaker(player)) return Role::Listener;
  return player == state.creatorId ? Role::Creator : player == state.adminId ? Role::Admin : Role::Speaker;
}

const models::RoomOnlinePlayer* ZoruZadaView::FindPlayer(std::string_view id) const {
  return FindBy(players.onlinePlayers, &models::RoomOnlinePlayer::playerId, id);
}

bool ZoruZadaView::HasSpeakerPlace() const {
  // The admin and the creator each keep a place while they aren't among the speakers. With
  // speakersCount 5 and three speakers, of whom one is the creator and none the admin, kept is 1
  // and 3 + 1 < 5 leaves a place.
  const int kept = (IsSpeaker(state.adminId) ? 0 : 1) + (IsSpeaker(state.creatorId) ? 0 : 1);
  return static_cast<int>(state.speakerPlayerIds.size()) + kept < setup.speakersCount;
}

}  // namespace veloria
