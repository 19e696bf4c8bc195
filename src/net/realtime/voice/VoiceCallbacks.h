#pragma once

#include <map>
#include <string>

#include "net/packets/Voice.h"
#include "net/voice/Session.h"

// The events of the voice service. Each function does nothing unless it is overridden.
namespace veloria::voice {

using Properties = std::map<std::string, std::string>;

class IConnectionCallbacks {
 public:
  // Called when the voice server has accepted the player, and also when a lost connection is back.
  virtual void OnConnected() {}
  virtual void OnConnectFail(std::int32_t errorCode, const std::string& message) {}
  virtual void OnDisconnected() {}
  virtual void OnLocalVoiceClientStateChanged(net::PlayerState playerState) {}

 protected:
  ~IConnectionCallbacks() = default;
};

class IVoiceCallbacks {
 public:
  // Called when the quality of the connection between the members of the voice channel has changed.
  virtual void OnConnectionStatusChanged(ConnectionStatus connectionStatus) {}
  // `OnSubscribeReceived` and `OnUnsubscribeReceived` are called when the local player has entered or left a channel.
  virtual void OnSubscribeReceived(const std::string& subscribedChannel) {}
  virtual void OnUnsubscribeReceived(const std::string& unSubscribedChannel) {}
  virtual void OnPlayerUnsubscribeReceived(const std::string& playerId) {}
  virtual void OnSetOrUpdateProperties(const Properties& properties) {}
  virtual void OnMasterPlayerSwitched(const std::string& newMasterPlayerId) {}
  virtual void OnDataReceived(const std::string& senderId, const net::SendOption& option, net::SendType type,
                              const net::Bytes& data) {}
  // `OnPlayerJoinedChannel` and `OnPlayerLeftChannel` are called when another player can be heard from now on, or can't
  // be heard any more.
  virtual void OnPlayerJoinedChannel(const std::string& playerId, VoicePlayerState& playerState) {}
  virtual void OnPlayerLeftChannel(const std::string& playerId, VoicePlayerState& playerState) {}
  virtual void OnLocalPlayerStartedSpeaking() {}
  virtual void OnLocalPlayerStoppedSpeaking() {}
  virtual void OnPlayerStartedSpeaking(const std::string& playerId, VoicePlayerState& playerState) {}
  virtual void OnPlayerStoppedSpeaking(const std::string& playerId, VoicePlayerState& playerState) {}

 protected:
  ~IVoiceCallbacks() = default;
};

}  // namespace veloria::voice
