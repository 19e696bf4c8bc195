#pragma once

#include "base/Clock.h"
#include "voice/VoiceKitComms.h"

// How the members of a channel find each other: one of them is the host, who gives each a number; then each makes
// himself known to all others, and from there on they speak to each other directly. Derived classes know the way.
namespace veloria::voice {

enum class ConnectionStatus { Disconnected, Degraded, Connected };

using PacketView = std::span<const std::uint8_t>;

// A member as the way to him knows him.
struct Peer {
  std::string playerId;
  bool operator==(const Peer&) const = default;
  std::string ToString() const { return "PlayerId:" + playerId; }
};

// The host's part.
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

// Every member's own part, the host's too.
class ClientRole {
 public:
  explicit ClientRole(VoiceKitComms& comms) : comms_(comms) {}
  virtual ~ClientRole() = default;

  // One to whom a packet goes. The way to him is known once he has shaken hands.
  struct Destination {
    std::uint16_t id;
    std::optional<Peer> peer;
  };
  using Destinations = std::vector<Destination>;

  virtual void Connect() { MarkConnected(); }
  virtual void Disconnect();
  virtual void SendReliable(PacketView packet) = 0;  // to the host
  virtual void SendUnreliable(PacketView packet) = 0;
  // To others. Whoever is still among the destinations here can't be reached yet: his hand is asked for.
  virtual void SendReliableP2P(Destinations& destinations, PacketView packet) { AskForHands(destinations); }
  virtual void SendUnreliableP2P(Destinations& destinations, PacketView packet) { AskForHands(destinations); }

  // The way is open: from now on the host is called.
  void MarkConnected();
  ConnectionStatus Status() const;
  void Speak(const Bytes& sound);
  // Once a frame.
  void Step();

 protected:
  // The host has counted this player. Whoever knows the way tells the others (WriteHandshake).
  virtual void OnServerAssignedSessionId(std::uint32_t session, std::uint16_t id) {}
  static Bytes WriteHandshake(std::uint32_t session, std::uint16_t id);
  // The number of the sender, when the packet was his handshake: it is then to be recorded.
  std::optional<std::uint16_t> Receive(PacketView packet, const Peer& from);
  void RecordHandshake(std::uint16_t id, const Peer& peer);
  void ReportGone(const Peer& peer);

 private:
  void AskForHands(const Destinations& destinations);

  VoiceKitComms& comms_;
  bool isConnected_ = false;
  std::uint32_t session_ = 0;
  std::uint16_t id_ = 0;     // 0 before the host's welcome
  bool isGreeting_ = false;  // that welcome is awaited
  std::map<std::uint16_t, std::optional<Peer>> others_;
  Clock::time_point heardAt_{};
  Clock::time_point nextCall_{};
  Clock::time_point askedAt_{};
};

// Runs the parts of this player as long as he is in a session.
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
  // What is heard may end the session, while its roles are still at work.
  std::vector<std::unique_ptr<ServerRole>> oldServers_;
  std::vector<std::unique_ptr<ClientRole>> oldClients_;
  int sounds_ = 0;
};

}  // namespace veloria::voice
