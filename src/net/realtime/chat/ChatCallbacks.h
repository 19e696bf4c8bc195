#pragma once

#include "net/packets/Enums.h"
#include "net/realtime/chat/ChatMessages.h"

// The events of the chat service. Each function does nothing unless it is overridden.
namespace veloria::chat {

class IConnectionCallbacks {
 public:
  // Called when the chat server has accepted the player, and also when a lost connection is back. Then the player has
  // to subscribe to the chat channels again.
  virtual void OnConnected() {}
  virtual void OnConnectFail(std::int32_t errorCode, const std::string& message) {}
  virtual void OnDisconnected() {}
  virtual void OnLocalChatClientStateChanged(net::PlayerState playerState) {}

 protected:
  ~IConnectionCallbacks() = default;
};

class IChatCallbacks {
 public:
  virtual void OnSubscribeReceived(const std::vector<SubscribeChannelResult>& subscribeChannelResults) {}
  virtual void OnUnsubscribeReceived(const std::vector<std::string>& unSubscribedChannels) {}
  // Called with each new message in a channel, also for the author of the message.
  virtual void OnChannelMessageReceived(const ChannelMessage& channelMessage) {}
  virtual void OnChannelMessageUpdated(const ChannelMessage& channelMessage) {}
  virtual void OnPrivateMessageReceived(const PrivateMessage& privateMessage) {}
  virtual void OnPrivateMessageUpdated(const PrivateMessage& privateMessage) {}
  virtual void OnChannelMessageRemoved(const std::string& channelName, const std::string& messageId) {}
  virtual void OnPrivateMessageRemoved(const std::string& clientId, const std::string& messageId) {}
  virtual void OnPrivateMessageReceiversReceived(const std::vector<std::string>& receiversClientId) {}
  virtual void OnPrivateMessageHistoryReceived(const std::string& clientId,
                                               const std::vector<PrivateMessage>& privateMessages) {}
  virtual void OnCountChannelSubscribersReceived(const std::string& channelName, int channels, int subscribers) {}

 protected:
  ~IChatCallbacks() = default;
};

}  // namespace veloria::chat
