#pragma once

#include "online/room/RoomMoment.h"

namespace veloria {

// A Daro Rize room as its screen sees it; there is a new one whenever the room has changed.
struct ZoruZadaView {
  // Throws Error when the room lacks a record.
  explicit ZoruZadaView(const RoomMoment& now);

  const RoomMoment& now;
  const models::zoruzada::RoomStaticData& setup;
  const models::zoruzada::RoomDynamicData& state;
  const models::RoomPlayersData& players;
  const models::RoomPlayerDonationData& donations;
  int remaining;  // seconds until the talk is over

  enum class Role { Listener, Speaker, Admin, Creator };
  // The role of this player. Anyone who isn't among the speakers only listens, whatever else they are.
  Role RoleOf(std::string_view player) const;
  bool IsSpeaker(std::string_view player) const { return state.IsSpeaker(player); }
  // Whether this player opens the room's settings and decides who speaks.
  bool IsLeader(std::string_view player) const { return player == state.creatorId || player == state.adminId; }
  bool IsLocalLeader() const { return IsLeader(now.localPlayerId); }
  const models::RoomOnlinePlayer* FindPlayer(std::string_view id) const;
  // Whether one more player may speak.
  bool HasSpeakerPlace() const { return state.HasSpeakerPlace(setup); }
};

}  // namespace veloria
