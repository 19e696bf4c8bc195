#pragma once

#include "realtime/Service.h"
#include "realtime/voice/RevavIzodaroVoiceComms.h"

namespace veloria {

// Live voices: the player is in one channel at a time, hears all who are in it, and is heard while his microphone is
// open. Requests return whether they were sent and throw RevavIzodaroException when they make no sense now; what comes
// of them is told to the callback targets.
//
//   RevavIzodaroVoice& voice = RevavIzodaroVoice::Get();
//   voice.Connect(clientId);            // OnConnected
//   voice.Subscribe("garden");          // OnSubscribeReceived; the microphone is closed
//   voice.SetMuted(false);              // stays closed where there is none
class RevavIzodaroVoice : public RealTimeService {
 public:
  // The one that the game uses. Tests make more, to be several players.
  static RevavIzodaroVoice& Get();
  RevavIzodaroVoice() : RealTimeService("RevavIzodaroVoice", "voice") {}
  ~RevavIzodaroVoice() override {
    if (comms_) comms_->End();
  }

  CallbackTargets<voice::IConnectionCallbacks, voice::IVoiceCallbacks> callbacks;
  voice::VoiceSettings voiceSettings;
  voice::DebugSettings debugSettings;

  // In place of those of the base, since voices need more than a connection. A player without a name gets one of his
  // own. Refused while a scene holds a `RevavIzodaroVoiceComms` that no service made.
  void Connect(const std::string& uniquePlayerId, std::function<void()> onDone = {},
               std::function<void(const std::string&)> onError = {});
  bool Disconnect();

  // --- The channel ---
  bool IsSubscribed() const { return !channelName_.empty(); }
  const std::string& ChannelName() const { return channelName_; }
  const voice::Properties& ChannelProperties() const { return properties_; }
  // As the server still knew them after a lost link.
  const std::vector<std::string>& ChannelSubscribers() const { return channelSubscribers_; }
  const std::string& MasterPlayerId() const { return masterPlayerId_; }
  bool IsMasterPlayer() const { return masterPlayerId_ == LocalPlayerId(); }

  bool Subscribe(const std::string& channelName);
  bool Unsubscribe();
  bool SetOrUpdateProperties(const voice::Properties& properties);
  bool PublishData(const net::Bytes& rawData, const net::SendOption& sendOption, net::SendType sendType);

  // --- Voices; without a connection nobody is there ---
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
  // Null for anyone who isn't in the channel.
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

  // Hands the packet to `use` if it is about the player's channel.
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

// The base of the components that hear of voices.
using RevavIzodaroVoiceSceneletCallbacks =
    SceneletCallbacks<RevavIzodaroVoice, voice::IConnectionCallbacks, voice::IVoiceCallbacks>;

// What others said at this device, for reports.
struct RevavIzodaroAudioRecorder {
  // An MP3, empty when nothing was kept; nothing when the player isn't in the channel.
  static std::optional<std::string> GetPlayerRecordedVoice(const std::string& playerId);
};

}  // namespace veloria
