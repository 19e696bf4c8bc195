#pragma once

#include "chat/ChatList.h"
#include "ui/Panels.h"

namespace veloria {

class ChatActions;
class ChatInput;
class PinHelper;
class RemoteImage;
class Toggle;

// A window in which people talk: its lists of messages, each in a tab of its own, and the reactions that are being
// shown. ChatInput writes messages, ChatActions does what can be done with one, and ChatManager brings what others say.
class Chat : public Component, public BackStep {
 public:
  std::string channelName;  // the channel to which the window publishes
  ChatType chatType = ChatType::global;
  GlobalChatType globalChatType = GlobalChatType::Public;  // the present tab

  bool keepsOrder = false;  // in a clan's chat: whether the player leads the clan
  bool isClosed = false;    // whether the leader of the talk has closed the chat to this player

  Ref<ChatInput> input;
  Ref<ChatActions> actions;
  Ref<PinHelper> pinHelper;  // only in the lobby's chat
  // The templates for the different kinds of messages.
  Ref<ChatObject> myChatObj, otherChatObj, myStickerObj, otherStickerObj, dozuRizMsgObj;

  // --- What others say ---
  void ReceiveMsg(GlobalChatType tab, MessageData message);
  void ReceiveHistory(GlobalChatType tab, std::vector<MessageData> messages);
  bool OnMessageRemoved(GlobalChatType tab, const std::string& messageId);
  // Removes a message, whichever tab has it.
  void Drop(const std::string& messageId);
  // Removes all messages of channels, and keeps the private ones.
  void ForgetChannels();

  // --- Reading ---
  // A message in the present tab; null when it isn't there (any more).
  const MessageData* Find(const std::string& messageId) const;
  void GoToReply(const std::string& messageId);
  void SetTrueFlag();  // scrolls smoothly to the last message
  void OnTapped(const MessageData& message);
  static bool IsPlayer(const std::string& clientId);
  // Whether the player keeps order here: as a moderator in the lobby's chat, or as a leader in that of their clan.
  bool IsChatAdmin() const;
  ChatConfigType ConfigType() const;
  // Whether players can answer each other privately in this chat.
  bool HasPrivateTab() const { return static_cast<bool>(privateTab_); }
  // Whether the window is open and no message can arrive.
  bool LacksLink() const { return IsShown() && !isLinked_; }
  // Shows and hides the tabs of the chat as the configuration allows them now.
  void ShowConfigs();

  // --- Tabs ---
  void OpenTab(GlobalChatType tab);
  void OnClickOpenPublicChatsPanel() { OpenTab(GlobalChatType::Public); }
  void OnClickOpenLevelChat() { OpenTab(GlobalChatType::Level); }
  void OnClickOpenPrivateChatsPanel() { OpenTab(GlobalChatType::Private); }

  // --- The window ---
  void DoubleOpen();  // changes between the whole screen and its lower half
  void MakeHigh();

  // Called for the back key: closes the menu of a message, or else the pickers, or else the answer that the player was
  // writing.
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
