#pragma once

#include <set>

#include "chat/ChatConfigs.h"
#include "engine/sound/SoundClip.h"
#include "realtime/chat/RevavIzodaroChat.h"

namespace veloria {

class Chat;
struct MessageData;
struct OnlineData;

// The connection to the chat service: ChatManager subscribes to the channels of all windows, and hands each window the
// messages that belong to it. It also knows who may write how much.
class ChatManager : public RevavIzodaroChatSceneletCallbacks {
 public:
  static inline Ref<ChatManager> instance;

  std::vector<Ref<Chat>> chats;
  Ref<Chat> globalChat;  // the lobby's chat, once the player opens it or is answered there
  ChatConfigs configs;
  std::vector<std::string> blackWords;

  // --- Coming and going ---
  // Opens the lobby's chat over the present screen.
  void OpenGlobalChat();
  void JoinGlobalChat(bool useLoadBalancer);
  void JoinChat(bool useLoadBalancer);
  // Connects again as soon as the game knows the services' addresses, since a chat that was opened before that has
  // tried a wrong address. Unsent messages of an earlier run need a connection, too.
  void ConnectAnew();
  // Leaves the chat. Called before games that have no chat.
  void LeftChat(bool onlyUI, bool forceDisconnect);
  void UnsubscribeAllChannels();
  void DisActiveChat(ChatType chatType);
  void Register(Chat& chat);

  // --- Who may write how much ---
  LevelChatTier TierOfPlayer() const;
  // Whether the player may write privately to this person: friends may, and moderators.
  bool CanTalkPrivately(const std::string& clientId) const;
  // Whether a text holds none of the forbidden words, however these are spaced.
  bool IsChatOk(std::string_view msg) const;
  // Counts a message that the player sends. False if they have sent too many, and must wait for a moment.
  bool CountMessage();
  void LimitSendMessageCounter(int delay);
  int SecondsOfPause() const;
  void BanPlayerFromChat(const std::string& reason) { banReason_ = reason; }
  const std::string& BanReason() const { return banReason_; }
  // Closes the chat to this player, as a moderator has ordered, until the game is started anew or the back end allows
  // it again.
  void Disable();
  void Enable() { isDisabled_ = false; }
  // Asks the back end whether the player is banned or muted. This is asked whenever a player opens a chat, so that they
  // don't write in vain. `onAnswer` is called even if no answer comes.
  void AskRights(std::function<void()> onAnswer = {});
  void FollowRights(const OnlineData& data);
  // Hides the messages of the lobby's chat from all players, or shows them again. Moderators can hide them for a while.
  void SetHidden(bool isHidden);
  // Tells the player why the lobby's chat is closed to them; false when it isn't.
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
  // The chat window and its tab in which the messages of a channel appear.
  struct Place {
    Chat* chat = nullptr;
    GlobalChatType tab = GlobalChatType::Public;
  };
  Place PlaceOf(const std::string& channelName) const;
  // Does what a moderator orders by a new message, and lists the message where the player may see it.
  static void Receive(const Place& place, MessageData message, const chat::Properties& properties);
  // Builds the lobby's chat. False while the player can't have one.
  bool BuildGlobalChat();
  std::vector<std::string> ChannelNames() const;
  void SubscribeAllChannels(bool isNewLink);
  // Reads the configuration again, since chats are closed and moderators appointed while people play.
  void RefreshConfigs();
  void GetPins();
  void GetFriends();
  void OnConnectError(const std::string& text);
  void HideChats();
  // Looks for the services' addresses if the player has opened a chat while offline; without a chat the game does that
  // only in the menu.
  Routine LookForServices();
  // Whether the lobby's chat is open on the player's screen.
  bool IsGlobalChatOpen() const;

  Sound replySound_;
  std::set<std::string> friends_;
  bool isConnecting_ = false;
  bool isDisabled_ = false;
  int historyCount_ = 500;  // how many messages of a channel are asked for; the service sends fewer when they are long
  bool isHistoryDue_ = false;
  bool isHidden_ = false;
  std::string banReason_;
  int sent_ = 0;  // messages that the player has sent in the present period
  double periodEnd_ = 0;
  double pauseEnd_ = 0;
};

}  // namespace veloria
