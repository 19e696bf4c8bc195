#pragma once

#include "online/room/RoomMoment.h"

namespace veloria {

// A Daro Rize room as its screen sees it, whenever it has changed.
struct ZoruZadaView {
  // Throws Error when the room lacks a record.
  explicit ZoruZadaView(const RoomMoment& now);

  const RoomMoment& now;
  const models::zoruzada::RoomStaticData& setup;
  const models::zoruzada::RoomDynamicData& state;
  const models::RoomPlayersData& players;
  const models::RoomPlayerDonationData& donations;
  int remaining;  // seconds

  enum class Role { Listener, Speaker, Admin, Creator };
  // Anyone who isn't among the speakers only listens, whatever else he is.
  Role RoleOf(std::string_view player) const;
  bool IsSpeaker(std::string_view player) const { return state.IsSpeaker(player); }
  // He opens the room's settings and says who speaks.
  bool IsLeader(std::string_view player) const { return player == state.creatorId || player == state.adminId; }
  bool IsLocalLeader() const { return IsLeader(now.localPlayerId); }
  const models::RoomOnlinePlayer* FindPlayer(std::string_view id) const;
  // Whether one more may speak.
  bool HasSpeakerPlace() const { return state.HasSpeakerPlace(setup); }
};

}  // namespace veloria
