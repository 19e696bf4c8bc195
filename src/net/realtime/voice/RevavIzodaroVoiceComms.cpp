/*
 * Carries the packets of a voice session over the voice channel, as messages of one flag byte
 * followed by the packet. `Update` drives everything: it steps the session, picks the role of host
 * or client by asking who the channel's master is, and raises events for what has changed. A role
 * registers itself as a listener when it connects, the host for `serverFlag` and the client for
 * `playerFlag`, and `OnDataReceived` hands each message to the listeners of its flag. `Begin` has
 * to come first, because the kit and the service are null until then.
 */
#include "base/Log.h"
#include "models/voice/PacketKind.h"
#include "net/realtime/voice/RevavIzodaroVoice.h"

namespace veloria {

using net::ReceiverType;
using net::SendOption;
using net::SendType;
using voice::ConnectionStatus;
using voice::IVoiceCallbacks;
using voice::PacketView;
using voice::playerFlag;
using voice::serverFlag;

void RevavIzodaroVoiceComms::Begin(RevavIzodaroVoice& service, const std::string& localPlayerName) {
  service_ = &service;
  kit = std::make_unique<voice::VoiceKitComms>(localPlayerName, service.voiceSettings);
  // The handlers keep a reference to the service, so it must outlive every use of the kit that can
  // raise them. The kit's name for a player is passed on as the player id.
  const auto tell = [&service](auto event) {
    return [&service, event](VoicePlayerState& state) { service.callbacks.Raise(event, state.name, state); };
  };
  kit->onPlayerEntered = tell(&IVoiceCallbacks::OnPlayerJoinedChannel);
  kit->onPlayerExited = tell(&IVoiceCallbacks::OnPlayerLeftChannel);
  kit->onPlayerStartedSpeaking = tell(&IVoiceCallbacks::OnPlayerStartedSpeaking);
  kit->onPlayerStoppedSpeaking = tell(&IVoiceCallbacks::OnPlayerStoppedSpeaking);
  // Comes after the kit is made, because callbacks such as `OnDisconnected` reach the kit through
  // `Leave`.
  service.callbacks.AddCallbackTarget(*this);
}

void RevavIzodaroVoiceComms::End() {
  // Both `OnDestroy` and the destructor call this, and the exchange turns the second call into
  // nothing. It also returns early if `Begin` never ran, before `Leave` could touch a null kit.
  // From here on `Send` gives false, so whatever a role still sends while it stops is dropped.
  RevavIzodaroVoice* const service = std::exchange(service_, nullptr);
  if (!service) return;
  service->callbacks.RemoveCallbackTarget(*this);
  Leave();
}

void RevavIzodaroVoiceComms::Leave() {
  Stop();
  kit->Clear();
  // No event is raised for this. If the player is still speaking in the next session, the start is
  // told anew.
  wasSpeaking_ = false;
}

// --- Once a frame ---

void RevavIzodaroVoiceComms::Update() {
  if (!service_) return;
  StepSession(*kit, service_->debugSettings);
  if (!service_->IsSubscribed()) {
    // The return below also holds back status events. A change that happens without a channel is
    // only told once there is a channel again, and only if the status still differs from the last
    // one told.
    if (GetMode() != Mode::None) Stop();
    return;
  }
  // Runs before the status is read, so that a change of role shows in the same frame.
  FollowMaster();
  const ConnectionStatus status = Status();
  if (std::exchange(connectionStatus_, status) != status) {
    service_->callbacks.Raise(&IVoiceCallbacks::OnConnectionStatusChanged, status);
  }
  TellSpeaking();
}

void RevavIzodaroVoiceComms::FollowMaster() {
  const Mode mode = service_->IsMasterPlayer() ? Mode::Host : Mode::Client;
  // `Mode::None` differs from both roles, so this also starts the session after entering a
  // channel.
  if (GetMode() == mode) return;
  log::Info(mode == Mode::Host ? "Run As Host" : "Run As Client");
  mode == Mode::Host ? RunAsHost() : RunAsClient();
}

void RevavIzodaroVoiceComms::TellSpeaking() {
  const bool isSpeaking = service_->IsCurrentPlayerSpeaking();
  // A start while muted is not remembered, so it is told as soon as the player is unmuted and
  // still speaking. A stop is told even while muted, so each start that was told gets its end.
  if (wasSpeaking_ == isSpeaking || (isSpeaking && service_->IsMuted())) return;
  wasSpeaking_ = isSpeaking;
  service_->callbacks.Raise(isSpeaking ? &IVoiceCallbacks::OnLocalPlayerStartedSpeaking
                                       : &IVoiceCallbacks::OnLocalPlayerStoppedSpeaking);
}

// --- What the service tells ---

void RevavIzodaroVoiceComms::OnSubscribeReceived(const std::string&) {
  if (Client()) Client()->MarkConnected();
}

void RevavIzodaroVoiceComms::OnPlayerUnsubscribeReceived(const std::string& playerId) {
  // Walks through a copy, so that a listener can register or unregister during its call without
  // disturbing the loop.
  for (auto* const listener : std::vector(disconnectListeners_)) listener->PeerDisconnected(playerId);
}

void RevavIzodaroVoiceComms::OnMasterPlayerSwitched(const std::string& newMasterPlayerId) {
  // Only stops the session. The next `Update` finds no role and starts the one that fits the new
  // master, even if the local player stays an ordinary member.
  Stop();
  log::Warning("The voice session begins anew with the master " + newMasterPlayerId);
  log::Warning(std::string("IsLocalPlayerMaster ") + (service_->IsMasterPlayer() ? "True" : "False"));
}

void RevavIzodaroVoiceComms::OnDataReceived(const std::string& senderId, const SendOption&, SendType,
                                            const net::Bytes& data) {
  // The extra byte is the flag: messages of 1 to 1025 bytes pass, and a single byte gives an empty
  // body. The check for emptiness must come before `data[0]` is read.
  if (data.empty() || data.size() > longestBody + 1) return;
  const PacketView body = PacketView(data).subspan(1);
  for (const auto& [flag, listener] : std::vector(packetListeners_)) {
    if (flag == data[0]) listener->PacketDelivered(flag, body, senderId);
  }
}

// --- For the roles ---

std::unique_ptr<voice::ServerRole> RevavIzodaroVoiceComms::CreateServer() {
  return std::make_unique<RevavIzodaroVoiceServer>(*this);
}

std::unique_ptr<voice::ClientRole> RevavIzodaroVoiceComms::CreateClient() {
  return std::make_unique<RevavIzodaroVoiceClient>(*this, *kit);
}

bool RevavIzodaroVoiceComms::Send(PacketView data, std::uint8_t flag, const SendOption& options, SendType sendType) {
  // Without a usable channel the packet is dropped, not kept for later.
  if (!service_ || !service_->IsSubscribed() || !service_->IsAvailable()) return false;
  net::Bytes published = {flag};
  published.insert(published.end(), data.begin(), data.end());
  service_->PublishData(published, options, sendType);
  return true;
}

void RevavIzodaroVoiceComms::RegisterPacketListener(std::uint8_t flag, IRevavIzodaroVoicePacketListener& listener) {
  const std::pair entry(flag, &listener);
  // The same pair is kept once, so that a packet isn't delivered twice to one listener.
  if (std::ranges::find(packetListeners_, entry) == packetListeners_.end()) packetListeners_.push_back(entry);
}

void RevavIzodaroVoiceComms::UnregisterPacketListener(IRevavIzodaroVoicePacketListener& listener) {
  std::erase_if(packetListeners_, [&](const auto& entry) { return entry.second == &listener; });
}

void RevavIzodaroVoiceComms::RegisterDisconnectListener(IRevavIzodaroVoiceDisconnectListener& listener) {
  UnregisterDisconnectListener(listener);
  disconnectListeners_.push_back(&listener);
}

void RevavIzodaroVoiceComms::UnregisterDisconnectListener(IRevavIzodaroVoiceDisconnectListener& listener) {
  std::erase(disconnectListeners_, &listener);
}

// --- The host ---

void RevavIzodaroVoiceServer::Connect() {
  voiceComms_.RegisterPacketListener(serverFlag, *this);
  voiceComms_.RegisterDisconnectListener(*this);
  ServerRole::Connect();
}

void RevavIzodaroVoiceServer::Disconnect() {
  // The lists hold bare pointers to the role, so it must be taken off them before it is destroyed.
  voiceComms_.UnregisterPacketListener(*this);
  voiceComms_.UnregisterDisconnectListener(*this);
  ServerRole::Disconnect();
}

void RevavIzodaroVoiceServer::SendReliable(const voice::Peer& to, PacketView packet) {
  voiceComms_.Send(packet, playerFlag, {ReceiverType::Others, {{to.playerId}}}, SendType::Reliable);
}

void RevavIzodaroVoiceServer::SendUnreliable(const voice::Peer& to, PacketView packet) {
  voiceComms_.Send(packet, playerFlag, {ReceiverType::Others, {{to.playerId}}}, SendType::UnReliable);
}

void RevavIzodaroVoiceServer::PacketDelivered(std::uint8_t, PacketView data, const std::string& senderPlayerId) {
  Receive(data, {senderPlayerId});
}

// --- A member ---

void RevavIzodaroVoiceClient::Connect() {
  voiceComms_.RegisterPacketListener(playerFlag, *this);
  voiceComms_.RegisterDisconnectListener(*this);
  // `Update` starts a role only while the channel is subscribed, so there is nothing left to wait
  // for.
  MarkConnected();
}

void RevavIzodaroVoiceClient::Disconnect() {
  voiceComms_.UnregisterPacketListener(*this);
  voiceComms_.UnregisterDisconnectListener(*this);
  ClientRole::Disconnect();
}

void RevavIzodaroVoiceClient::SendReliable(PacketView packet) {
  voiceComms_.Send(packet, serverFlag, {ReceiverType::MasterClient, {}}, SendType::Reliable);
}

void RevavIzodaroVoiceClient::SendUnreliable(PacketView packet) {
  voiceComms_.Send(packet, serverFlag, {ReceiverType::MasterClient, {}}, SendType::UnReliable);
}

void RevavIzodaroVoiceClient::SendReliableP2P(Destinations& destinations, PacketView packet) {
  // Must come before the base class's turn: it takes out the members it has served, so the base
  // class gets only those whose player ids are unknown.
  SendToPeers(destinations, packet, SendType::Reliable);
  ClientRole::SendReliableP2P(destinations, packet);
}

void RevavIzodaroVoiceClient::SendUnreliableP2P(Destinations& destinations, PacketView packet) {
  SendToPeers(destinations, packet, SendType::UnReliable);
  ClientRole::SendUnreliableP2P(destinations, packet);
}

void RevavIzodaroVoiceClient::SendToPeers(Destinations& destinations, PacketView packet, SendType sendType) {
  std::vector<std::string> targets;
  // Goes backwards because erasing an entry moves only those behind it, which were already
  // visited. With known peers at 0 and 2 of three entries, it erases 2, skips 1 and erases 0. An
  // empty list ends the loop at once.
  for (std::size_t i = destinations.size(); i-- > 0;) {
    if (!destinations[i].peer) continue;
    targets.push_back(destinations[i].peer->playerId);
    destinations.erase(destinations.begin() + static_cast<std::ptrdiff_t>(i));
  }
  voiceComms_.Send(packet, playerFlag, {ReceiverType::Others, std::move(targets)}, sendType);
}

void RevavIzodaroVoiceClient::PacketDelivered(std::uint8_t, PacketView data, const std::string& senderPlayerId) {
  const RevavIzodaroVoicePeer sender{senderPlayerId};
  if (const auto id = Receive(data, sender)) RecordHandshake(*id, sender);
}

void RevavIzodaroVoiceClient::OnServerAssignedSessionId(std::uint32_t session, std::uint16_t id) {
  // Goes out under `playerFlag`, for which clients listen. Their `PacketDelivered` then records
  // the sender with the id that `Receive` gives.
  voiceComms_.Send(WriteHandshake(session, id), playerFlag, {ReceiverType::Others, {}}, SendType::Reliable);
}

}  // namespace veloria
