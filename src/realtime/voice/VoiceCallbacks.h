#pragma once

#include <map>
#include <string>

#include "net/packets/Voice.h"
#include "voice/Session.h"

// What the voice service tells. Every operation does nothing unless it is overridden.
namespace veloria::voice {

using Properties = std::map<std::string, std::string>;

class IConnectionCallbacks {
 public:
  // The server let the player in, also when the connection came back.
  virtual void OnConnected() {}
  virtual void OnConnectFail(std::int32_t errorCode, const std::string& message) {}
  virtual void OnDisconnected() {}
  virtual void OnLocalVoiceClientStateChanged(net::PlayerState playerState) {}

 protected:
  ~IConnectionCallbacks() = default;
};

class IVoiceCallbacks {
 public:
  // How well the channel's members reach each other.
  virtual void OnConnectionStatusChanged(ConnectionStatus connectionStatus) {}
  // The player himself came into a channel or left it.
  virtual void OnSubscribeReceived(const std::string& subscribedChannel) {}
  virtual void OnUnsubscribeReceived(const std::string& unSubscribedChannel) {}
  virtual void OnPlayerUnsubscribeReceived(const std::string& playerId) {}
  virtual void OnSetOrUpdateProperties(const Properties& properties) {}
  virtual void OnMasterPlayerSwitched(const std::string& newMasterPlayerId) {}
  virtual void OnDataReceived(const std::string& senderId, const net::SendOption& option, net::SendType type,
                              const net::Bytes& data) {}
  // Others can be heard from now on, or not any more.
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
