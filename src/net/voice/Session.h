#pragma once

#include <map>

#include "base/Clock.h"
#include "net/voice/VoiceKitComms.h"

// How the members of a voice channel find each other. One member is the host and gives each a number. Then each member
// tells its number to all others, and from there on they speak to each other directly. Derived classes know how to send
// packets.
namespace veloria::voice {

enum class ConnectionStatus { Disconnected, Degraded, Connected };

using PacketView = std::span<const std::uint8_t>;

// A member of a voice channel. Packets are sent to them by their player id.
struct Peer {
  std::string playerId;
  bool operator==(const Peer&) const = default;
  std::string ToString() const { return "PlayerId:" + playerId; }
};

// The work of the member who hosts a voice channel: it gives each member a number and tells them about the others.
class ServerRole {
 public:
  ServerRole();
  virtual ~ServerRole() = default;

  virtual void Connect() {}
  virtual void Disconnect() { members_.clear(); }
  virtual void SendReliable(const Peer& to, PacketView packet) = 0;
  virtual void SendUnreliable(const Peer& to, PacketView packet) = 0;

 protected:
  void Receive(PacketView packet, const Peer& from);
  void ReportGone(const Peer& peer) { members_.erase(peer.playerId); }

 private:
  const std::uint32_t session_;
  std::uint16_t lastNumber_ = 0;
  std::map<std::string, std::uint16_t> members_;
};

// The work of every member of a voice channel, including its host: sending the own voice and receiving the others.
class ClientRole {
 public:
  explicit ClientRole(VoiceKitComms& comms) : comms_(comms) {}
  virtual ~ClientRole() = default;

  // Another member to whom a packet is sent. `peer` is their address; it is unknown until they have introduced
  // themselves.
  struct Destination {
    std::uint16_t id;
    std::optional<Peer> peer;
  };
  using Destinations = std::vector<Destination>;

  virtual void Connect() { MarkConnected(); }
  virtual void Disconnect();
  virtual void SendReliable(PacketView packet) = 0;  // sends a packet to the member who hosts the voice channel
  virtual void SendUnreliable(PacketView packet) = 0;
  // Sends a packet to the members of the voice channel in this list. Members whose network address isn't known yet
  // don't get it: they stay in the list, and are asked to introduce themselves.
  virtual void SendReliableP2P(Destinations& destinations, PacketView packet) { AskForHands(destinations); }
  virtual void SendUnreliableP2P(Destinations& destinations, PacketView packet) { AskForHands(destinations); }

  // Called when the network connection is ready. From then on this member greets the host of the voice channel until
  // the host answers.
  void MarkConnected();
  ConnectionStatus Status() const;
  void Speak(const Bytes& sound);
  // Must be called once a frame.
  void Step();

 protected:
  // Called when the host of the voice channel has given this member a number. Derived classes then introduce the member
  // to the others, with the packet that `WriteHandshake` makes.
  virtual void OnServerAssignedSessionId(std::uint32_t session, std::uint16_t id) {}
  static Bytes WriteHandshake(std::uint32_t session, std::uint16_t id);
  // Handles a packet that has arrived. If another member of the voice channel introduces themselves with it, returns
  // that member's number, so that the caller can store it together with their network address.
  std::optional<std::uint16_t> Receive(PacketView packet, const Peer& from);
  void RecordHandshake(std::uint16_t id, const Peer& peer);
  void ReportGone(const Peer& peer);

 private:
  void AskForHands(const Destinations& destinations);

  VoiceKitComms& comms_;
  bool isConnected_ = false;
  std::uint32_t session_ = 0;
  std::uint16_t id_ = 0;     // the number that the host of the voice channel has given this member; 0 until then
  bool isGreeting_ = false;  // whether this member has greeted the host of the voice channel and waits for the answer
  std::map<std::uint16_t, std::optional<Peer>> others_;
  Clock::time_point heardAt_{};
  Clock::time_point nextCall_{};
  Clock::time_point askedAt_{};
};

// Runs the local player's roles in a voice session, host and member, as long as the player takes part in it.
class CommsNetwork {
 public:
  enum class Mode { None, Host, Client };

  virtual ~CommsNetwork() = default;
  Mode GetMode() const { return mode_; }
  ConnectionStatus Status() const { return client_ ? client_->Status() : ConnectionStatus::Disconnected; }
  void Stop();

 protected:
  virtual std::unique_ptr<ServerRole> CreateServer() = 0;
  virtual std::unique_ptr<ClientRole> CreateClient() = 0;

  void RunAsHost();
  void RunAsClient();
  void StepSession(VoiceKitComms& comms, const DebugSettings& debug);
  ServerRole* Server() const { return server_.get(); }
  ClientRole* Client() const { return client_.get(); }

 private:
  Mode mode_ = Mode::None;
  std::unique_ptr<ServerRole> server_;
  std::unique_ptr<ClientRole> client_;
  // The objects of voice sessions that have ended. They are destroyed a little later, because the packet that ends a
  // session may be handled by these very objects.
  std::vector<std::unique_ptr<ServerRole>> oldServers_;
  std::vector<std::unique_ptr<ClientRole>> oldClients_;
  int sounds_ = 0;
};

}  // namespace veloria::voice
