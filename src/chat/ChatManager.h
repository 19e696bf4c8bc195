#pragma once

#include <functional>
#include <set>

#include "chat/ChatConfigs.h"
#include "engine/sound/SoundClip.h"
#include "net/realtime/chat/RevavIzodaroChat.h"

namespace veloria {

class Chat;
struct MessageData;
struct OnlineData;

// Connects the game to the chat server, and passes each message to the chat window to which it belongs. Also checks
// whether the player is allowed to write, and how often.
class ChatManager : public RevavIzodaroChatSceneletCallbacks {
 public:
  static inline Ref<ChatManager> instance;

  std::vector<Ref<Chat>> chats;
  Ref<Chat> globalChat;  // the public chat; null until the player opens it or gets a private message there
  ChatConfigs configs;
  std::vector<std::string> blackWords;

  // --- Coming and going ---
  // Opens the public chat above the screen that the player sees.
  void OpenGlobalChat();
  void JoinGlobalChat(bool useLoadBalancer);
  void JoinChat(bool useLoadBalancer);
  // Connects to the chat server again when the game has learned the server's address. This is needed if the player
  // opened a chat earlier, or if messages from the last time are still unsent.
  void ConnectAnew();
  // Closes the public chat. `forceDisconnect` also ends the connection to the chat server.
  void LeftChat(bool onlyUI, bool forceDisconnect);
  void CloseAndDisconnect();
  void UnsubscribeAllChannels();
  void DeactivateChat(ChatType chatType);
  void Register(Chat& chat);

  // --- Who may write how much ---
  LevelChatTier TierOfPlayer() const;
  // Whether the player may send private messages to this person: the two must be friends, or the player must be a
  // moderator.
  bool CanTalkPrivately(const std::string& clientId) const;
  // Whether a text contains none of the forbidden words, not even with spaces between their letters.
  bool IsChatOk(std::string_view msg) const;
  // Counts a message that the player sends. Returns false if they have sent too many, and must wait for a moment.
  bool CountMessage();
  void LimitSendMessageCounter(int delay);
  int SecondsOfPause() const;
  void BanPlayerFromChat(const std::string& reason) { banReason_ = reason; }
  const std::string& BanReason() const { return banReason_; }
  // Closes the public chat for this player, because a moderator has punished them. It stays closed until the server
  // allows it again or the game is restarted.
  void Disable();
  void Enable() { isDisabled_ = false; }
  // Asks the back end whether the player is banned or muted. This is asked whenever a player opens a chat, so that they
  // don't write in vain. `onAnswer` is called even if no answer comes.
  void AskRights(std::function<void()> onAnswer = {});
  void FollowRights(const OnlineData& data);
  // Hides the public chat on this device, or allows it again, as a moderator has ordered for all players.
  void SetHidden(bool isHidden);
  // If the public chat is closed for this player, tells them why and returns true.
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
  // The chat window, and the tab in it, that show the messages of a channel.
  struct Place {
    Chat* chat = nullptr;
    GlobalChatType tab = GlobalChatType::Public;
  };
  Place PlaceOf(const std::string& channelName) const;
  // Handles a new chat message: carries out the command if a moderator has sent one, and adds the message to the chat
  // if the player may see it.
  static void Receive(const Place& place, MessageData message, const chat::Properties& properties);
  // Creates the public chat. Returns false if the player can't have it now.
  bool BuildGlobalChat();
  std::vector<std::string> ChannelNames() const;
  void SubscribeAllChannels(bool isNewLink);
  // Loads the chat's settings again, since a chat may have been closed, or new moderators may have been named, while
  // the game was running.
  void RefreshConfigs();
  void GetPins();
  void GetFriends();
  void OnConnectError(const std::string& text);
  void HideChats();
  // Asks for the chat server's address if the player has opened a chat without a connection to the internet. Otherwise
  // the game would only ask when the player is in the menu.
  Routine LookForServices();
  // Whether the public chat is open on the player's screen.
  bool IsGlobalChatOpen() const;

  Sound replySound_;
  std::set<std::string> friends_;
  bool isConnecting_ = false;
  bool isDisabled_ = false;
  // How many old messages of each channel the game requests; the server sends fewer if they are long.
  int historyCount_ = 500;
  bool isHistoryDue_ = false;
  bool isHidden_ = false;
  std::string banReason_;
  int sent_ = 0;  // how many chat messages the player has sent lately; after too many they have to pause
  double periodEnd_ = 0;
  double pauseEnd_ = 0;
};

}  // namespace veloria
