#pragma once

#include <functional>

#include "base/Json.h"
#include "chat/ChatInput.h"
#include "net/realtime/chat/RevavIzodaroChat.h"

namespace veloria {

// Keeps the player's chat messages until the server has confirmed them. If the connection breaks, they are sent again
// over the next one, even after a restart of the game. The server publishes each message only once.
class Outbox : public RevavIzodaroChatSceneletCallbacks {
 public:
  static inline Ref<Outbox> instance;

  void Send(const ChatRoute& route, const std::string& text);
  // Whether any chat message is still unsent or unconfirmed, or any voice message is still being uploaded. Each upload
  // holds a copy of the pointer `voices`, so the number of copies shows whether there are uploads.
  bool HasLetters() const { return !letters_.empty() || voices.use_count() > 1; }
  const std::shared_ptr<void> voices = std::make_shared<char>();

  void Awake() override;
  void Update() override;
  void OnConnected() override;
  void OnDisconnected() override { TellOfWait(); }
  void OnLocalChatClientStateChanged(net::PlayerState playerState) override;
  void OnChannelMessageReceived(const chat::ChannelMessage& message) override { RemoveDelivered(message.properties); }
  void OnPrivateMessageReceived(const chat::PrivateMessage& message) override { RemoveDelivered(message.properties); }

 private:
  // A chat message that the server hasn't confirmed yet.
  struct Letter {
    ChatRoute route;
    std::string text;
    std::int64_t writtenAt = 0;  // when the message was written, in milliseconds since 1970
    double sentAt = 0;
    bool isTold = false;  // whether the player was told that the message hasn't been sent yet

    static Letter Read(const Json& record);
    Json ToRecord() const;
  };
  void Keep(ChatRoute route, const std::string& text);
  static void SendNow(Letter& letter);
  void RemoveDelivered(const chat::Properties& properties);
  void DropLost(const std::function<bool(const Letter&)>& isLost);
  void Store() const;
  void TellOfWait();

  std::vector<Letter> letters_;
};

}  // namespace veloria
