#pragma once

#include <functional>

#include "net/realtime/Service.h"
#include "net/realtime/voice/RevavIzodaroVoiceComms.h"

namespace veloria {

// The voice chat service. The player is in one channel at a time, hears everybody in it, and is heard while their
// microphone is on. Each function that sends a request returns whether it was sent, and throws RevavIzodaroException if
// the request makes no sense now. The result of the request comes as an event.
//
//   RevavIzodaroVoice& voice = RevavIzodaroVoice::Get();
//   voice.Connect(clientId);            // leads to OnConnected
//   voice.Subscribe("garden");          // leads to OnSubscribeReceived; the microphone is still off
//   voice.SetMuted(false);              // switches the microphone on, if there is one
class RevavIzodaroVoice : public RealTimeService {
 public:
  // The only object of this class in the game. Tests create more of them, to play several players.
  static RevavIzodaroVoice& Get();
  RevavIzodaroVoice() : RealTimeService("RevavIzodaroVoice", "voice") {}
  ~RevavIzodaroVoice() override {
    if (comms_) comms_->End();
  }

  CallbackTargets<voice::IConnectionCallbacks, voice::IVoiceCallbacks> callbacks;
  voice::VoiceSettings voiceSettings;
  voice::DebugSettings debugSettings;

  // `Connect` also creates the component that carries the sound, and `Disconnect` removes it. A player without an id
  // gets a random one. `Connect` is refused if the scene already holds a `RevavIzodaroVoiceComms` that this service
  // hasn't created.
  void Connect(const std::string& uniquePlayerId, std::function<void()> onDone = {},
               std::function<void(const std::string&)> onError = {});
  bool Disconnect();

  // --- The channel ---
  bool IsSubscribed() const { return !channelName_.empty(); }
  const std::string& ChannelName() const { return channelName_; }
  const voice::Properties& ChannelProperties() const { return properties_; }
  // The ids of the voice channel's members that the server still knew when a lost connection came back; otherwise an
  // empty list.
  const std::vector<std::string>& ChannelSubscribers() const { return channelSubscribers_; }
  const std::string& MasterPlayerId() const { return masterPlayerId_; }
  bool IsMasterPlayer() const { return masterPlayerId_ == LocalPlayerId(); }

  bool Subscribe(const std::string& channelName);
  bool Unsubscribe();
  bool SetOrUpdateProperties(const voice::Properties& properties);
  bool PublishData(const net::Bytes& rawData, const net::SendOption& sendOption, net::SendType sendType);

  // --- Voices. Without a connection there are none ---
  std::string LocalPlayerId() const { return Kit() ? Kit()->localPlayerName : ""; }
  bool IsMuted() const { return Kit() && Kit()->IsMuted(); }
  void SetMuted(bool isMuted);
  bool IsDeafened() const { return Kit() && Kit()->IsDeafened(); }
  void SetDeafened(bool isDeafened);
  bool IsCurrentPlayerSpeaking() const { return Kit() && Kit()->IsSpeaking(); }
  float RemoteVoiceVolume() const { return Kit() ? Kit()->RemoteVoiceVolume() : -1; }
  void SetRemoteVoiceVolume(float volume);
  voice::ActivationMode ActivationMode() const { return Kit() ? Kit()->activationMode : voice::ActivationMode::None; }
  void SetActivationMode(voice::ActivationMode mode);
  voice::ChannelType ChannelType() const { return Kit() ? Kit()->channelType : voice::ChannelType::None; }
  void SetChannelType(voice::ChannelType type);
  voice::ConnectionStatus ConnectionStatus() const;
  voice::VoiceKitComms::States Subscribers() const { return Kit() ? Kit()->Players() : voice::VoiceKitComms::States(); }
  // Finds a member of the voice channel. Gives null for somebody who isn't in the channel.
  VoicePlayerState* FindSubscriber(const std::string& playerId) const {
    return Kit() ? Kit()->Find(playerId) : nullptr;
  }
  VoicePlayerState* VoiceState() const { return FindSubscriber(LocalPlayerId()); }

 private:
  void OnPacketReceived(const net::Envelope& envelope) override;
  void OnPlayerStateChanged(PlayerState state, const std::optional<net::RoomCacheResponsePacket>&,
                            const std::optional<net::VoiceChannelCacheResponsePacket>& cache) override;
  void OnNewClientToken(const net::Text& clientToken) override;
  void OnConnectFail(std::int32_t errorCode, const std::string& message) override {
    callbacks.Raise(&voice::IConnectionCallbacks::OnConnectFail, errorCode, message);
  }
  void OnDisconnected() override;
  void Forget() override { ForgetChannel(); }

  // Decodes a server's packet and passes it to `use`, if it is about the player's voice channel.
  template <net::PacketType Packet, typename Use>
  void WithChannel(const net::Envelope& envelope, const Use& use);
  void ForgetChannel();
  void RemoveKit();
  voice::VoiceKitComms* Kit() const { return comms_ ? comms_->kit.get() : nullptr; }

  std::string channelName_;
  std::string masterPlayerId_;
  voice::Properties properties_;
  std::vector<std::string> channelSubscribers_;
  Ref<RevavIzodaroVoiceComms> comms_;
};

// The base class of components that listen to the events of the voice service.
using RevavIzodaroVoiceSceneletCallbacks =
    SceneletCallbacks<RevavIzodaroVoice, voice::IConnectionCallbacks, voice::IVoiceCallbacks>;

// Records what other players have said, as this device has heard it. The recording is sent along when the player
// reports somebody.
struct RevavIzodaroAudioRecorder {
  // Gives the recorded voice of a player as an MP3, which is empty if nothing was recorded. Gives nothing if the player
  // isn't in the channel.
  static std::optional<std::string> GetPlayerRecordedVoice(const std::string& playerId);
};

}  // namespace veloria
