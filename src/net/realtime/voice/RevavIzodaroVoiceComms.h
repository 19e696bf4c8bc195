#pragma once

#include "net/realtime/Callbacks.h"
#include "net/realtime/voice/VoiceCallbacks.h"

namespace veloria {

class RevavIzodaroVoice;
using RevavIzodaroVoicePeer = voice::Peer;

// Receives the data packets of a voice chat. One member of the chat is its host; a listener gets either the packets for
// the host or those for an ordinary member.
class IRevavIzodaroVoicePacketListener {
 public:
  // Called with each packet. The packet's bytes are only valid during the call.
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

// Sends and receives the packets of a voice session through the voice service. The master of the voice channel is the
// session's host. The master can change, so this is checked in every frame.
class RevavIzodaroVoiceComms : public Component,
                               public voice::CommsNetwork,
                               public voice::IConnectionCallbacks,
                               public voice::IVoiceCallbacks {
 public:
  static constexpr std::size_t longestBody = 1024;

  ~RevavIzodaroVoiceComms() override { End(); }
  // Connects this component with a voice service, whose channel it uses from then on.
  void Begin(RevavIzodaroVoice& service, const std::string& localPlayerName);
  // Ends the voice session, and disconnects this component from its service.
  void End();
  bool HasService() const { return service_; }

  std::unique_ptr<voice::VoiceKitComms> kit;

  // Sends a packet to some members of the channel. Gives false if there is no channel.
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
  // Ends the voice session, so that nobody is heard any more.
  void Leave();
  void FollowMaster();
  void TellSpeaking();

  RevavIzodaroVoice* service_ = nullptr;
  bool wasSpeaking_ = false;
  voice::ConnectionStatus connectionStatus_ = voice::ConnectionStatus::Disconnected;
  std::vector<std::pair<std::uint8_t, IRevavIzodaroVoicePacketListener*>> packetListeners_;
  std::vector<IRevavIzodaroVoiceDisconnectListener*> disconnectListeners_;
};

// What the host of a voice session does: it receives the packets that the members send to the channel's master.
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

// The role of an ordinary member of the voice channel. It exchanges packets with the host and the other members.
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
  // Sends a packet to those members of the list whose player ids are known, and removes them from the list.
  void SendToPeers(Destinations& destinations, voice::PacketView packet, net::SendType sendType);

  RevavIzodaroVoiceComms& voiceComms_;
};

}  // namespace veloria
