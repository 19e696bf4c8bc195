#pragma once

#include "base/Clock.h"
#include "base/Words.h"
#include "online/voice/VoiceManager.h"
#include "realtime/voice/RevavIzodaroVoice.h"

namespace veloria {

// How somebody's voice is shown: he isn't there, can be heard, speaks just now, or is muted. For the player himself the
// last one is a closed microphone.
enum class VoiceLook { None, Open, Speaking, Muted };

// One of those who use the voice service: brings the player into a channel and keeps him there, through lost links and
// masters who don't answer. Everybody comes with a closed microphone. While somebody else uses the service, nobody is
// there for this one.
//
//   clanVoice.Connect(channel, ConfigDataUtil::GetRandomVoiceAddress());  // again and again is harmless
//   face.Show(clanVoice.LookOf(playerId));                                // in every frame
class ChannelVoice : public RevavIzodaroVoiceSceneletCallbacks {
 public:
  explicit ChannelVoice(VoiceType type) : type_(type) {}

  // Goes into this channel, from wherever he is; a silenced player stays outside. The address is a host:port.
  void Connect(const std::string& channel, const std::string& address);
  // Leaves the channel, and ends the connection.
  void Disconnect();
  bool IsIn() const { return IsMine() && Service().IsSubscribed() && Service().ChannelName() == channel_; }

  // Opens or closes the microphone. What has to be told when there is none; one still hears.
  std::optional<Words> ToggleMicrophone();
  void CloseMicrophone();

  VoiceLook LookOf(const std::string& playerId) const;
  // Whether he has said something that can be reported.
  bool HasSpoken(const std::string& playerId) const;

  void Update() override;
  void OnDestroy() override { Disconnect(); }
  void OnConnected() override;
  void OnConnectFail(std::int32_t errorCode, const std::string& message) override;
  void OnConnectionStatusChanged(voice::ConnectionStatus status) override;
  void OnSubscribeReceived(const std::string& channel) override;
  void OnUnsubscribeReceived(const std::string& channel) override;
  void OnPlayerJoinedChannel(const std::string& playerId, VoicePlayerState& state) override;

 protected:
  static RevavIzodaroVoice& Service() { return RevavIzodaroVoice::Get(); }
  bool IsMine() const { return VoiceManager::voiceType == type_ && !channel_.empty(); }

 private:
  // A step towards the channel, if he isn't there.
  void Approach();
  void Open();

  const VoiceType type_;
  std::string channel_;  // where he wants to be
  std::string address_;
  bool wasWell_ = false;  // the channel's members have reached each other
  Clock::time_point nextTry_{};
  Clock::time_point linkedAt_{};  // when the link was last up, or begun
};

}  // namespace veloria
