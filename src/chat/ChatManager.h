#pragma once

#include <set>

#include "chat/ChatConfigs.h"
#include "engine/sound/SoundClip.h"
#include "realtime/chat/RevavIzodaroChat.h"

namespace veloria {

class Chat;
struct MessageData;
struct OnlineData;

// The way to the chat service: it connects, subscribes to the channels of all windows, and hands each what belongs to
// it. It also knows who may write how much.
class ChatManager : public RevavIzodaroChatSceneletCallbacks {
 public:
  static inline Ref<ChatManager> instance;

  std::vector<Ref<Chat>> chats;
  Ref<Chat> globalChat;  // the lobby's, once the player joins it or is answered there
  ChatConfigs configs;
  std::vector<std::string> blackWords;

  // --- Coming and going ---
  // Opens the lobby's chat over the present screen.
  void OpenGlobalChat();
  void JoinGlobalChat(bool useLoadBalancer);
  void JoinChat(bool useLoadBalancer);
  // Whoever opened a chat before the game had found its services waits at an address where nobody is. Words that an
  // earlier run couldn't send need a link, too.
  void ConnectAnew();
  // Games without the chat call it before they begin.
  void LeftChat(bool onlyUI, bool forceDisconnect);
  void UnsubscribeAllChannels();
  void DisActiveChat(ChatType chatType);
  void Register(Chat& chat);

  // --- Who may write how much ---
  LevelChatTier TierOfPlayer() const;
  // Private words are for friends, and for moderators.
  bool CanTalkPrivately(const std::string& clientId) const;
  // Whether a text holds none of the forbidden words, however it is spaced.
  bool IsChatOk(std::string_view msg) const;
  // Counts a message; false when there were too many, and a pause begins.
  bool CountMessage();
  void LimitSendMessageCounter(int delay);
  int SecondsOfPause() const;
  void BanPlayerFromChat(const std::string& reason) { banReason_ = reason; }
  const std::string& BanReason() const { return banReason_; }
  // A moderator has closed the chat to this player until the game starts anew, or the back end says otherwise.
  void Disable();
  void Enable() { isDisabled_ = false; }
  // What was imposed on the player stands in what the back end says to those who go online. Whoever opens a chat asks,
  // so that he doesn't write in vain. `onAnswer` also follows when none came.
  void AskRights(std::function<void()> onAnswer = {});
  void FollowRights(const OnlineData& data);
  // Moderators hide the lobby's chat for a while.
  void SetHidden(bool isHidden);
  // Tells the player why the lobby's chat is closed to him; false when it isn't.
  bool SayWhyClosed() const;

  void PlayReplySound();

  void Awake() override;
  void Update() override;
  void OnDestroy() override;
  void OnConnected() override;
  void OnConnectFail(std::int32_t errorCode, const std::string& message) override;
  void OnDisconnected() override;
  void OnSubscribeReceived(const std::vector<chat::SubscribeChannelResult>& channels) override;
  void OnUnsubscribeReceived(const std::vector<std::string>& channels) override;
  void OnChannelMessageReceived(const chat::ChannelMessage& message) override;
  void OnPrivateMessageReceived(const chat::PrivateMessage& message) override;
  void OnChannelMessageRemoved(const std::string& channelName, const std::string& messageId) override;
  void OnPrivateMessageRemoved(const std::string& clientId, const std::string& messageId) override;
  static void Describe(Type& type);

 private:
  // The window that shows a channel, and the tab.
  struct Place {
    Chat* chat = nullptr;
    GlobalChatType tab = GlobalChatType::Public;
  };
  Place PlaceOf(const std::string& channelName) const;
  // Does what a moderator orders by a new message, and lists it where the player may see it.
  static void Receive(const Place& place, MessageData message, const chat::Properties& properties);
  // False where the player has none.
  bool BuildGlobalChat();
  std::vector<std::string> ChannelNames() const;
  void SubscribeAllChannels(bool isNewLink);
  // Chats are closed and moderators appointed while people play.
  void RefreshConfigs();
  void GetPins();
  void GetFriends();
  void OnConnectError(const std::string& text);
  void HideChats();
  // Whoever opened a chat without a network still wants it, and the game looks for its services only from the menu.
  Routine LookForServices();
  // Whether the player looks at the lobby's chat.
  bool IsGlobalChatOpen() const;

  Sound replySound_;
  std::set<std::string> friends_;
  bool isConnecting_ = false;
  bool isDisabled_ = false;
  int historyCount_ = 500;  // lines of a channel; the service sends fewer when they are long
  bool isHistoryDue_ = false;
  bool isHidden_ = false;
  std::string banReason_;
  int sent_ = 0;  // messages in the present period
  double periodEnd_ = 0;
  double pauseEnd_ = 0;
};

}  // namespace veloria
