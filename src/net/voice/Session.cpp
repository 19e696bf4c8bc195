#include "net/voice/Session.h"

#include <random>

#include "models/voice/PacketKind.h"

namespace veloria::voice {

namespace {

// If the host of a voice channel sends nothing for this long, its members count the connection as bad.
constexpr auto patience = std::chrono::seconds(10);
constexpr auto helloPause = std::chrono::milliseconds(500);
constexpr auto pingPause = std::chrono::seconds(2);
constexpr auto handPause = std::chrono::seconds(5);
// How many other members the host's welcome message can list at most, because the message has to fit into one packet.
constexpr std::size_t mostNumbers = 450;

Bytes Write(PacketKind kind, std::initializer_list<std::uint32_t> longs = {}) {
  Bytes packet = {static_cast<std::uint8_t>(kind)};
  for (const std::uint32_t value : longs) {
    for (int shift = 0; shift < 32; shift += 8) packet.push_back(static_cast<std::uint8_t>(value >> shift));
  }
  return packet;
}

// Reads numbers from a packet. Beyond the packet's end every number is 0.
class Reader {
 public:
  explicit Reader(PacketView packet) : rest_(packet) {}
  std::uint32_t Take(std::size_t size) {
    std::uint32_t value = 0;
    if (rest_.size() < size) return rest_ = {}, 0;
    for (std::size_t i = 0; i < size; ++i) value |= static_cast<std::uint32_t>(rest_[i]) << (8 * i);
    rest_ = rest_.subspan(size);
    return value;
  }
  bool IsEmpty() const { return rest_.empty(); }

 private:
  PacketView rest_;
};

}  // namespace

// --- The host ---

ServerRole::ServerRole() : session_(std::random_device()()) {}

void ServerRole::Receive(PacketView packet, const Peer& from) {
  if (packet.empty()) return;
  if (packet[0] == static_cast<std::uint8_t>(PacketKind::Ping)) {
    return SendUnreliable(from, Write(PacketKind::Ping, {session_}));
  }
  if (packet[0] != static_cast<std::uint8_t>(PacketKind::Hello)) return;
  // A member who greets the host a second time may have forgotten all others, because their game was killed. So the
  // host gives them a new number. The others then see a new member, and introduce themselves again.
  const std::uint16_t own = members_[from.playerId] = ++lastNumber_;
  Bytes welcome = Write(PacketKind::Welcome, {session_});
  const auto add = [&](std::uint16_t number) {
    welcome.push_back(static_cast<std::uint8_t>(number));
    welcome.push_back(static_cast<std::uint8_t>(number >> 8));
  };
  add(own);
  std::size_t written = 0;
  for (const auto& [id, number] : members_) {
    if (number != own && written++ < mostNumbers) add(number);
  }
  SendReliable(from, welcome);
}

// --- A member ---

void ClientRole::MarkConnected() {
  if (std::exchange(isConnected_, true)) return;
  isGreeting_ = true;
  nextCall_ = Clock::now();
}

void ClientRole::Disconnect() {
  isConnected_ = false;
  id_ = 0;
  others_.clear();
}

ConnectionStatus ClientRole::Status() const {
  if (!isConnected_ || id_ == 0) return ConnectionStatus::Disconnected;
  return Clock::now() - heardAt_ > patience ? ConnectionStatus::Degraded : ConnectionStatus::Connected;
}

void ClientRole::Step() {
  if (!isConnected_ || Clock::now() < nextCall_) return;
  nextCall_ = Clock::now() + (isGreeting_ ? Clock::duration(helloPause) : Clock::duration(pingPause));
  SendReliable(Write(isGreeting_ ? PacketKind::Hello : PacketKind::Ping));
}

void ClientRole::Speak(const Bytes& sound) {
  Destinations destinations;
  for (const auto& [id, peer] : others_) destinations.push_back({id, peer});
  Bytes packet = Write(PacketKind::Sound);
  packet.insert(packet.end(), sound.begin(), sound.end());
  SendUnreliableP2P(destinations, packet);
}

void ClientRole::AskForHands(const Destinations& destinations) {
  if (destinations.empty() || Clock::now() < askedAt_ + handPause) return;
  askedAt_ = nextCall_ = Clock::now();
  // Greets the channel's host again; the host answers with a new welcome, after which all members introduce themselves.
  isGreeting_ = true;
}

Bytes ClientRole::WriteHandshake(std::uint32_t session, std::uint16_t id) {
  return Write(PacketKind::Handshake, {session, id});
}

std::optional<std::uint16_t> ClientRole::Receive(PacketView packet, const Peer& from) {
  if (packet.empty()) return std::nullopt;
  Reader reader(packet.subspan(1));
  switch (static_cast<PacketKind>(packet[0])) {
    case PacketKind::Welcome: {
      session_ = reader.Take(4);
      id_ = static_cast<std::uint16_t>(reader.Take(2));
      heardAt_ = Clock::now();
      isGreeting_ = false;
      std::erase_if(others_, [](const auto& other) { return !other.second; });
      while (!reader.IsEmpty()) others_.try_emplace(static_cast<std::uint16_t>(reader.Take(2)));
      comms_.Enter(comms_.localPlayerName);
      OnServerAssignedSessionId(session_, id_);
      break;
    }
    case PacketKind::Ping:
      heardAt_ = Clock::now();
      // If the host sends another session number than before, it has begun a new voice session, so this member greets
      // it again.
      isGreeting_ |= reader.Take(4) != session_;
      break;
    case PacketKind::Handshake: {
      const std::uint32_t session = reader.Take(4);
      const auto id = static_cast<std::uint16_t>(reader.Take(4));
      if (session == session_ && id != id_ && id != 0) return id;
      break;
    }
    case PacketKind::Sound:
      // A member whose voice arrives must be in the channel, even if the message with which they introduced themselves
      // got lost.
      comms_.Enter(from.playerId);
      comms_.Receive(from.playerId, packet.subspan(1));
      break;
    case PacketKind::Hello:
      break;
  }
  return std::nullopt;
}

void ClientRole::RecordHandshake(std::uint16_t id, const Peer& peer) {
  std::optional<Peer>& known = others_[id];
  const bool isNew = known != peer;
  known = peer;
  comms_.Enter(peer.playerId);
  if (!isNew) return;
  std::erase_if(others_, [&](const auto& other) { return other.first != id && other.second == peer; });
  if (id_ == 0) return;
  Destinations back = {{id, peer}};
  SendReliableP2P(back, WriteHandshake(session_, id_));
}

void ClientRole::ReportGone(const Peer& peer) {
  std::erase_if(others_, [&](const auto& other) { return other.second == peer; });
  comms_.Exit(peer.playerId);
}

// --- Both ---

void CommsNetwork::RunAsHost() {
  Stop();
  mode_ = Mode::Host;
  server_ = CreateServer();
  server_->Connect();
  client_ = CreateClient();
  client_->Connect();
}

void CommsNetwork::RunAsClient() {
  Stop();
  mode_ = Mode::Client;
  client_ = CreateClient();
  client_->Connect();
}

void CommsNetwork::Stop() {
  mode_ = Mode::None;
  if (server_) oldServers_.push_back(std::move(server_));
  if (client_) oldClients_.push_back(std::move(client_));
  for (const auto& server : oldServers_) server->Disconnect();
  for (const auto& client : oldClients_) client->Disconnect();
}

void CommsNetwork::StepSession(VoiceKitComms& comms, const DebugSettings& debug) {
  oldServers_.clear();
  oldClients_.clear();
  if (client_) client_->Step();
  for (const Bytes& sound : comms.TakeSounds()) {
    const bool isLost = static_cast<float>(sounds_++ % 100) < debug.simulatedLoss * 100;
    if (client_ && !isLost) client_->Speak(sound);
  }
  comms.Step();
}

}  // namespace veloria::voice
