#pragma once

#include "base/Clock.h"
#include "base/Words.h"
#include "games/online/voice/VoiceManager.h"
#include "net/realtime/voice/RevavIzodaroVoice.h"

namespace veloria {

// What a person's voice sign shows: that they are absent, can be heard, are speaking or are muted. For the local
// player, muted means that their microphone is off.
enum class VoiceLook { None, Open, Speaking, Muted };

// Voice chat for one part of the game, such as the clan page or a table. Brings the player into a voice channel and
// keeps them there, even if the connection is lost or the server doesn't answer. The microphone is off at first, and
// whoever has opened it is still heard when a lost connection is back. While another part of the game uses the voice
// service, nobody is shown as present.
//
//   clanVoice.Connect(channel, ConfigDataUtil::GetRandomVoiceAddress());  // may be called again and again
//   face.Show(clanVoice.LookOf(playerId));                                // in every frame
class ChannelVoice : public RevavIzodaroVoiceSceneletCallbacks {
 public:
  explicit ChannelVoice(VoiceType type) : type_(type) {}

  // Brings the player into this voice channel, and out of any other one. Players whom a moderator has silenced can't
  // enter. The address is a host:port.
  void Connect(const std::string& channel, const std::string& address);
  // Leaves the voice channel, and closes the connection to the voice server.
  void Disconnect();
  bool IsIn() const { return IsMine() && Service().IsSubscribed() && Service().ChannelName() == channel_; }

  // Switches the microphone on or off. Gives false if it can't be opened, and tells the player why.
  bool ToggleMicrophone();
  void CloseMicrophone();
  // Tells the player that there is no microphone. The user interface sets this function.
  static inline std::function<void()> tellOfMicrophone;

  VoiceLook LookOf(const std::string& playerId) const;
  // Whether another player's microphone is on.
  bool HasOpenMicrophone(const std::string& playerId) const;
  // Whether this player has spoken in the voice channel, so that they can be reported for it.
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
  // Takes the next step towards the wanted voice channel: connecting, leaving another channel, or entering.
  void Approach();
  void Open();
  // Opens the player's microphone again after the connection to the voice channel has begun anew.
  void ReopenMicrophone();
  // Whether the microphone, which the player has opened, has closed by itself. Then the player is told why.
  bool HasLostMicrophone();

  const VoiceType type_;
  std::string channel_;  // the voice channel in which the player wants to be
  std::string address_;
  bool wantsMicrophone_ = false;  // whether the player has opened their microphone
  // Whether the microphone was switched as the player wants it since they have last entered the voice channel.
  bool isMicrophoneSet_ = false;
  bool wasWell_ = false;  // whether the voice connection has already worked since it was started
  Clock::time_point nextTry_{};
  Clock::time_point linkedAt_{};  // when the voice connection last worked, or was started
};

}  // namespace veloria
