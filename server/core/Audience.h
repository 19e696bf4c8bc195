#pragma once

#include <string>
#include <unordered_map>

#include "net/server/Server.h"

namespace veloria::server {

// The players who are connected to one of the real-time servers. A message always counts as sent by the player who owns
// the connection, whatever name the message itself contains. Everything runs on the server's thread.
class Audience : public net::ServerHandler {
 public:
  using Action = net::OutgoingPacketActions;

  int PeopleHere() const { return static_cast<int>(sessions_.size()); }
  bool IsHere(const std::string& player) const { return sessions_.contains(player); }

  // Sends a packet to a player; a player who isn't connected misses it.
  virtual void Send(const std::string& player, Action action, const net::Bytes& payload,
                    net::SendType sendType = net::SendType::Reliable);
  template <net::PacketType Packet>
  void Send(const std::string& player, Action action, const Packet& packet) {
    Send(player, action, net::Encode(packet));
  }

 protected:
  // Called when a player has connected, perhaps over a new connection that replaces an old one. `config` is the first
  // packet that they get; it can bring them back into the room or voice channel in which they still have a place.
  virtual void OnArrived(const std::string& player, net::RemoteConfigPacket& config) {}
  virtual void OnRequest(const std::string& player, const net::Envelope& request) = 0;
  virtual void OnGone(const std::string& player) {}

  // Reads the packet of a request. Throws Error if it can't be read, which ends the player's connection.
  template <net::PacketType Packet>
  static Packet Read(const net::Envelope& request) {
    std::string error = "nil";
    auto packet = net::Decode<Packet>(request.payload.value_or(net::Bytes()), &error);
    if (!packet) throw Error("Action " + std::to_string(static_cast<int>(request.action)) + ": " + error);
    return std::move(*packet);
  }

 private:
  std::optional<net::ErrorPacket> OnConnect(net::Session& session, const net::ConnectPacket& request,
                                            net::RemoteConfigPacket& config) override;
  void OnPacket(net::Session& session, const net::Envelope& envelope) override;
  void OnDisconnect(net::Session& session) override;

  std::unordered_map<std::string, net::Session*> sessions_;
};

}  // namespace veloria::server
