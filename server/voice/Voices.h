#pragma once

#include <map>

#include "base/Clock.h"
#include "server/core/Audience.h"
#include "server/core/Core.h"
#include "server/core/VoiceRights.h"

namespace veloria::server {

// The voice server: knows who is in which channel, and who hears what the members send. A player is in one channel at a
// time. A request that isn't allowed changes nothing and gets no answer, since clients know no voice errors; it leaves
// a line in the log.
class Voices : public Audience {
 public:
  static constexpr std::size_t longestData = 1025;
  static constexpr std::size_t longestName = 200;
  static constexpr std::size_t mostProperties = 4096;  // the largest size of a voice channel's properties, in bytes

  Voices(net::Loop& loop, Core& core);

  // Sets who may be in a voice channel from now on; members who may no longer be there have to leave.
  void SetRights(const std::string& channel, const VoiceRights& rights);
  // Removes a player from their voice channel, since a moderator has silenced them.
  void Mute(const std::string& player);

 private:
  struct Member {
    std::string player;
    std::optional<Clock::time_point> absentSince;
  };
  struct Channel {
    std::vector<Member> members;  // the members of the voice channel, in the order in which they came
    std::string master;
    std::map<std::string, std::string> properties;
  };

  void OnArrived(const std::string& player, net::RemoteConfigPacket& config) override;
  void OnRequest(const std::string& player, const net::Envelope& request) override;
  void OnGone(const std::string& player) override;

  void Subscribe(const std::string& player, const std::string& name);
  void SetProperties(const std::string& player, const net::VoiceSetOrUpdatePropertiesRequest& request);
  void Publish(const std::string& player, const net::VoicePublishDataRequest& request, net::SendType sendType);
  // Removes a player from their voice channel and tells all its members.
  void Remove(const std::string& player);
  // If the master of the voice channel is no longer connected, makes the member who has been in the channel longest its
  // new master.
  void CheckMaster(const std::string& name, Channel& channel);
  void RemoveAbsent();
  bool IsMuted(const std::string& player) const;
  static void Refuse(const std::string& player, const std::string& why);

  // Sends a packet to all members of the channel who are connected.
  template <net::PacketType Packet>
  void SendToAll(const Channel& channel, Action action, const Packet& packet);

  Core& core_;
  std::map<std::string, VoiceRights> rights_;
  std::map<std::string, Channel> channels_;
  // The name of the voice channel in which a player is, by the player's id.
  std::map<std::string, std::string> channelOf_;
  net::Timer sweep_;
};

}  // namespace veloria::server
