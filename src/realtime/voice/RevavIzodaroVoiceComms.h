#pragma once

#include "realtime/Callbacks.h"
#include "realtime/voice/VoiceCallbacks.h"

namespace veloria {

class RevavIzodaroVoice;
using RevavIzodaroVoicePeer = voice::Peer;

// Hears what is meant for one of the roles.
class IRevavIzodaroVoicePacketListener {
 public:
  // The bytes are gone after the call.
  virtual void PacketDelivered(std::uint8_t flag, voice::PacketView data, const std::string& senderPlayerId) = 0;

 protected:
  ~IRevavIzodaroVoicePacketListener() = default;
};

class IRevavIzodaroVoiceDisconnectListener {
 public:
  virtual void PeerDisconnected(const std::string& playerId) = 0;

 protected:
  ~IRevavIzodaroVoiceDisconnectListener() = default;
};

// Carries the voice session over the channel of the voice service. The channel's master is the session's host; who
// that is now is looked at in every frame.
class RevavIzodaroVoiceComms : public Component,
                               public voice::CommsNetwork,
                               public voice::IConnectionCallbacks,
                               public voice::IVoiceCallbacks {
 public:
  static constexpr std::size_t longestBody = 1024;

  ~RevavIzodaroVoiceComms() override { End(); }
  // From now on it works for this service.
  void Begin(RevavIzodaroVoice& service, const std::string& localPlayerName);
  // Nobody is heard any more, and the service isn't used.
  void End();
  bool HasService() const { return service_; }

  std::unique_ptr<voice::VoiceKitComms> kit;

  // One packet to some of the channel; false without one.
  bool Send(voice::PacketView data, std::uint8_t flag, const net::SendOption& options, net::SendType sendType);
  void RegisterPacketListener(std::uint8_t flag, IRevavIzodaroVoicePacketListener& listener);
  void UnregisterPacketListener(IRevavIzodaroVoicePacketListener& listener);
  void RegisterDisconnectListener(IRevavIzodaroVoiceDisconnectListener& listener);
  void UnregisterDisconnectListener(IRevavIzodaroVoiceDisconnectListener& listener);

  void Update() override;
  void OnDestroy() override { End(); }

  void OnDisconnected() override { Leave(); }
  void OnSubscribeReceived(const std::string&) override;
  void OnUnsubscribeReceived(const std::string&) override { Leave(); }
  void OnPlayerUnsubscribeReceived(const std::string& playerId) override;
  void OnMasterPlayerSwitched(const std::string& newMasterPlayerId) override;
  void OnDataReceived(const std::string& senderId, const net::SendOption& option, net::SendType type,
                      const net::Bytes& data) override;

 private:
  std::unique_ptr<voice::ServerRole> CreateServer() override;
  std::unique_ptr<voice::ClientRole> CreateClient() override;
  // Nobody is heard any more.
  void Leave();
  void FollowMaster();
  void TellSpeaking();

  RevavIzodaroVoice* service_ = nullptr;
  bool wasSpeaking_ = false;
  voice::ConnectionStatus connectionStatus_ = voice::ConnectionStatus::Disconnected;
  std::vector<std::pair<std::uint8_t, IRevavIzodaroVoicePacketListener*>> packetListeners_;
  std::vector<IRevavIzodaroVoiceDisconnectListener*> disconnectListeners_;
};

// The host's part: what the members send to the channel's master.
class RevavIzodaroVoiceServer final : public voice::ServerRole,
                                      public IRevavIzodaroVoicePacketListener,
                                      public IRevavIzodaroVoiceDisconnectListener {
 public:
  explicit RevavIzodaroVoiceServer(RevavIzodaroVoiceComms& voiceComms) : voiceComms_(voiceComms) {}

  void Connect() override;
  void Disconnect() override;
  void SendReliable(const voice::Peer& to, voice::PacketView packet) override;
  void SendUnreliable(const voice::Peer& to, voice::PacketView packet) override;
  void PacketDelivered(std::uint8_t flag, voice::PacketView data, const std::string& senderPlayerId) override;
  void PeerDisconnected(const std::string& playerId) override { ReportGone({playerId}); }

 private:
  RevavIzodaroVoiceComms& voiceComms_;
};

// A member's part.
class RevavIzodaroVoiceClient final : public voice::ClientRole,
                                      public IRevavIzodaroVoicePacketListener,
                                      public IRevavIzodaroVoiceDisconnectListener {
 public:
  RevavIzodaroVoiceClient(RevavIzodaroVoiceComms& voiceComms, voice::VoiceKitComms& kit)
      : ClientRole(kit), voiceComms_(voiceComms) {}

  void Connect() override;
  void Disconnect() override;
  void SendReliable(voice::PacketView packet) override;
  void SendUnreliable(voice::PacketView packet) override;
  void SendReliableP2P(Destinations& destinations, voice::PacketView packet) override;
  void SendUnreliableP2P(Destinations& destinations, voice::PacketView packet) override;
  void PacketDelivered(std::uint8_t flag, voice::PacketView data, const std::string& senderPlayerId) override;
  void PeerDisconnected(const std::string& playerId) override { ReportGone({playerId}); }

 private:
  void OnServerAssignedSessionId(std::uint32_t session, std::uint16_t id) override;
  // To those to whom the way is known; they leave the list.
  void SendToPeers(Destinations& destinations, voice::PacketView packet, net::SendType sendType);

  RevavIzodaroVoiceComms& voiceComms_;
};

}  // namespace veloria
