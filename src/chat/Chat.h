#pragma once

#include "chat/ChatList.h"
#include "ui/Panels.h"

namespace veloria {

class ChatActions;
class ChatInput;
class PinHelper;
class RemoteImage;
class Toggle;

// A chat window. It has a tab for each list of messages, such as public and private ones. ChatInput is its part for
// writing, ChatActions the menu of a message, and ChatManager delivers the messages of other players.
class Chat : public Component, public BackStep {
 public:
  std::string channelName;  // the name of the chat channel to which this window sends messages
  ChatType chatType = ChatType::global;
  // The open tab of this chat window, such as the one for public or for private messages.
  GlobalChatType globalChatType = GlobalChatType::Public;

  bool keepsOrder = false;  // in a clan's chat: whether the player may remove messages as a leader of the clan
  bool isClosed = false;    // in a talk room: whether its leader has forbidden this player to write

  Ref<ChatInput> input;
  Ref<ChatActions> actions;
  Ref<PinHelper> pinHelper;  // the pinned notices above the messages; only in the public chat
  // The templates from which messages are drawn: the player's own ones, those of others, stickers, and messages with a
  // link.
  Ref<ChatObject> myChatObj, otherChatObj, myStickerObj, otherStickerObj, dozuRizMsgObj;

  // --- What others say ---
  void ReceiveMsg(GlobalChatType tab, MessageData message);
  void ReceiveHistory(GlobalChatType tab, std::vector<MessageData> messages);
  bool OnMessageRemoved(GlobalChatType tab, const std::string& messageId);
  // Removes a message from the chat, whichever tab contains it.
  void Drop(const std::string& messageId);
  // Removes all public messages from the chat, and keeps the private ones.
  void ClearPublicMessages();

  // --- Reading ---
  // Finds a message in the open tab of the chat; null if it isn't there.
  const MessageData* Find(const std::string& messageId) const;
  void GoToReply(const std::string& messageId);
  void SetTrueFlag();  // scrolls the chat smoothly to its last message
  void OnTapped(const MessageData& message);
  static bool IsPlayer(const std::string& clientId);
  // Whether the player may remove messages in this chat: as a moderator in the public chat, or as a leader in the chat
  // of their clan.
  bool IsChatAdmin() const;
  ChatConfigType ConfigType() const;
  bool HasPrivateTab() const { return static_cast<bool>(privateTab_); }
  // Whether the chat is open without a connection to the chat server, so that no messages can arrive.
  bool LacksLink() const { return IsShown() && !isLinked_; }
  // Updates the chat's tabs and the announcement above it, since the configuration may have changed.
  void ShowConfigs();

  // --- Tabs ---
  void OpenTab(GlobalChatType tab);
  void OnClickOpenPublicChatsPanel() { OpenTab(GlobalChatType::Public); }
  void OnClickOpenLevelChat() { OpenTab(GlobalChatType::Level); }
  void OnClickOpenPrivateChatsPanel() { OpenTab(GlobalChatType::Private); }

  // --- The window ---
  void DoubleOpen();  // switches the chat between the whole screen and the lower half of it
  void MakeHigh();

  // Called when the player presses the back key. Closes the menu of a message, the picker for stickers or phrases, or
  // the answer that the player is writing, whichever is open.
  bool StepBack() override;
  void OnEnable() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  const Ref<ChatList>& ListOf(GlobalChatType tab) const;
  void ShowTabs();
  void ShowUnread();
  // Shows whether the chat is connected. Otherwise players would take an empty list for a chat in which nobody writes.
  void ShowLink();

  Ref<ChatList> publicChats_, levelChats_, privateChats_;
  Ref<Toggle> publicTab_, levelTab_, privateTab_;
  Ref<Object> unreadPrivateChatsObj_;
  Ref<Object> adminPinMsg_;
  Ref<Text> adminText_;
  Ref<RemoteImage> adminPinImage_;
  Ref<Object> scrollDownButton_;
  Ref<Object> frame_;
  Ref<Object> lowSign_, highSign_;
  int unreadPrivateChatsCounter_ = 0;
  bool isLow_ = false;
  bool isLinked_ = true;
};

}  // namespace veloria
