#pragma once

#include "base/Json.h"
#include "chat/ChatInput.h"
#include "realtime/chat/RevavIzodaroChat.h"

namespace veloria {

// What the player has said and hasn't heard from the service yet. A link that dies takes its last words along, and
// nobody tells. So they are said once more over the next link, also that of the game's next run; the service takes them
// once.
class Outbox : public RevavIzodaroChatSceneletCallbacks {
 public:
  static inline Ref<Outbox> instance;

  void Send(const ChatRoute& route, const std::string& text);
  // Also those whose voice is still being uploaded: each holds `voices`.
  bool HasLetters() const { return !letters_.empty() || voices.use_count() > 1; }
  const std::shared_ptr<void> voices = std::make_shared<char>();

  void Awake() override;
  void Update() override;
  void OnConnected() override;
  void OnDisconnected() override { TellOfWait(); }
  void OnLocalChatClientStateChanged(net::PlayerState playerState) override;
  void OnChannelMessageReceived(const chat::ChannelMessage& message) override { Forget(message.properties); }
  void OnPrivateMessageReceived(const chat::PrivateMessage& message) override { Forget(message.properties); }

 private:
  // To one channel or to one person.
  struct Letter {
    ChatRoute route;
    std::string text;
    std::int64_t writtenAt = 0;  // Unix milliseconds
    double sentAt = 0;
    bool isTold = false;  // that it waits

    static Letter Read(const Json& record);
    Json ToRecord() const;
  };
  void Keep(ChatRoute route, const std::string& text);
  static void SendNow(Letter& letter);
  void Forget(const chat::Properties& properties);
  void GiveUp(const std::function<bool(const Letter&)>& isLost);
  void Store() const;
  void TellOfWait();

  std::vector<Letter> letters_;
};

}  // namespace veloria
