#pragma once

#include "net/realtime/Callbacks.h"
#include "net/realtime/Service.h"
#include "net/realtime/chat/ChatCallbacks.h"

namespace veloria {

// The text chat, with channels and private messages. Each function that sends a request returns whether it was sent,
// and throws RevavIzodaroException if the request makes no sense. The result of the request comes as an event.
class RevavIzodaroChat : public RealTimeService {
 public:
  using Names = std::vector<std::string>;
  using Properties = std::optional<chat::Properties>;

  // The only object of this class in the game. Tests create more of them, to play several players.
  static RevavIzodaroChat& Get();
  RevavIzodaroChat() : RealTimeService("RevavIzodaroChat", "chat") {}

  CallbackTargets<chat::IConnectionCallbacks, chat::IChatCallbacks> callbacks;

  std::string ChatPlayerId() const { return Connection() ? Connection()->PlayerId() : ""; }
  bool CanChat() const { return IsConnected(); }
  bool IsInitialized() const { return Connection() != nullptr; }
  // The chat channels to which the player has subscribed, as confirmed by the server. They stay in this list while the
  // connection is lost.
  const Names& SubscribedChannels() const { return subscribedChannels_; }

  bool Subscribe(const Names& channelNames, int messageFromHistory);
  bool Unsubscribe(const Names& channelNames);
  bool PublishMessage(const std::string& channelName, const std::string& message, int ttlInMinutes,
                      const Properties& properties = {});
  bool SendPrivateMessage(const std::string& targetId, const std::string& message, int ttlInMinutes,
                          const Properties& properties = {});
  bool UpdateChannelMessage(const std::string& channelName, const std::string& messageId, const std::string& message,
                            const Properties& properties = {});
  bool UpdatePrivateMessage(const std::string& receiverId, const std::string& messageId, const std::string& message,
                            const Properties& properties = {});
  bool RemoveChannelMessage(const std::string& channelName, const std::string& messageId);
  bool RemovePrivateMessage(const std::string& receiverId, const std::string& messageId);
  bool GetPrivateMessageReceivers();
  bool GetClientPrivateMessageHistory(const std::string& clientId, int messageFromHistory);
  bool CountSubscribers(const std::string& channelName);

 private:
  void OnPacketReceived(const net::Envelope& envelope) override;
  void OnPlayerStateChanged(PlayerState state, const std::optional<net::RoomCacheResponsePacket>&,
                            const std::optional<net::VoiceChannelCacheResponsePacket>&) override;
  void OnConnectFail(std::int32_t errorCode, const std::string& message) override {
    callbacks.Raise(&chat::IConnectionCallbacks::OnConnectFail, errorCode, message);
  }
  void OnDisconnected() override { callbacks.Raise(&chat::IConnectionCallbacks::OnDisconnected); }
  void Forget() override { subscribedChannels_.clear(); }

  void OnSubscribed(const net::SubscribeResponse& packet);
  void OnUnsubscribed(const net::UnsubscribeResponse& packet);
  void OnHistory(const net::PrivateMessageHistoryResponse& packet);

  // A possible reason for not sending a request. If `holds` is true, the reason applies, and `text` is the error
  // message. If several reasons apply, the first one is reported.
  struct Objection {
    bool holds;
    const char* text;
  };
  template <typename Packet>
  bool Request(const char* operation, std::initializer_list<Objection> objections, Action action, Packet packet);

  Names subscribedChannels_;
};

// The base class of components that listen to the chat's events.
using RevavIzodaroChatSceneletCallbacks =
    SceneletCallbacks<RevavIzodaroChat, chat::IConnectionCallbacks, chat::IChatCallbacks>;

}  // namespace veloria
