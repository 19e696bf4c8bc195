#pragma once

#include "base/Words.h"
#include "games/online/room/RoomMoment.h"

namespace veloria {

// The state of a Daro Rize talk room, prepared for its screen. A new view is made whenever the room has changed.
struct ZoruZadaView {
  // Reads the state of the talk room. Throws Error when one of the room's records is missing.
  explicit ZoruZadaView(const RoomMoment& now);

  const RoomMoment& now;
  const models::zoruzada::RoomStaticData& setup;
  const models::zoruzada::RoomDynamicData& state;
  const models::RoomPlayersData& players;
  const models::RoomPlayerDonationData& donations;
  int remaining;  // seconds until the talk in this room is over

  // How the names begin that the game itself gives to talk rooms. The name of the room's maker follows.
  static constexpr std::string_view givenName = "ZoruZada-";
  // The name of a talk room for people's eyes, in place of one that the game has given.
  static Words ShownName(const std::string& roomName);

  enum class Role { Listener, Speaker, Admin, Creator };
  // The role of this player in the talk. Anyone who isn't among the speakers counts as a listener.
  Role RoleOf(std::string_view player) const;
  bool IsSpeaker(std::string_view player) const { return state.IsSpeaker(player); }
  // Whether this player may open the room's settings and decide who speaks.
  bool IsLeader(std::string_view player) const { return player == state.creatorId || player == state.adminId; }
  bool IsLocalLeader() const { return IsLeader(now.localPlayerId); }
  const models::RoomOnlinePlayer* FindPlayer(std::string_view id) const;
  // Whether there is a free place for one more speaker.
  bool HasSpeakerPlace() const { return state.HasSpeakerPlace(setup); }
};

}  // namespace veloria
