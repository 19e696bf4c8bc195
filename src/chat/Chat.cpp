/*
 * Runs a chat window that keeps up to three lists of messages, one for each tab, and shows one of
 * them at a time. Messages, history and removals arrive with their tab, which is turned into a
 * list; that list is null if the window lacks the tab, so it is checked before use. Finding,
 * scrolling and answering work on the open tab. Enabling the window registers it, opens its tab
 * and then applies the configuration, which may move the player to another tab. After that,
 * updates follow the connection and the scroll position.
 */
#include "chat/Chat.h"

#include "chat/ChatActions.h"
#include "chat/ChatInput.h"
#include "chat/ChatManager.h"
#include "chat/Parts.h"
#include "chat/pins/PinHelper.h"
#include "engine/Describe.h"
#include "engine/ui/Toggle.h"
#include "net/realtime/chat/RevavIzodaroChat.h"
#include "player/OwnId.h"
#include "ui/UIManager.h"
#include "ui/pictures/RemoteImage.h"

namespace veloria {

VELORIA_COMPONENT(Chat)

void Chat::Describe(Type& type) {
  VELORIA_FIELDS(Chat, channelName, chatType, globalChatType, input, actions, myChatObj, otherChatObj, myStickerObj,
                 otherStickerObj, dozuRizMsgObj);
  VELORIA_OPTIONAL_FIELDS(Chat, pinHelper, publicChats_, levelChats_, privateChats_, publicTab_, levelTab_, privateTab_,
                          unreadPrivateChatsObj_, adminPinMsg_, adminText_, adminPinImage_, scrollDownButton_, frame_,
                          lowSign_, highSign_);
  VELORIA_OPERATIONS(Chat, OnClickOpenPublicChatsPanel, OnClickOpenLevelChat, OnClickOpenPrivateChatsPanel, SetTrueFlag,
                     DoubleOpen);
}

// Falls back to the public list for any tab other than Level and Private. The result refers to the
// member itself and may be null.
const Ref<ChatList>& Chat::ListOf(GlobalChatType tab) const {
  return tab == GlobalChatType::Level ? levelChats_ : tab == GlobalChatType::Private ? privateChats_ : publicChats_;
}

// Without the check for an empty id, a message that answers nobody would count as the player's own
// while OwnId is empty, too.
bool Chat::IsPlayer(const std::string& clientId) { return !clientId.empty() && clientId == OwnId(); }

bool Chat::IsChatAdmin() const {
  if (chatType == ChatType::clan) return keepsOrder;
  return chatType == ChatType::global && ChatManager::instance->configs.IsModerator(OwnId());
}

// In the global chat the open tab decides, so the same window gives Tiers on Level and Public on
// Public.
ChatConfigType Chat::ConfigType() const {
  switch (chatType) {
    case ChatType::global:
      return globalChatType == GlobalChatType::Private ? ChatConfigType::Private
             : globalChatType == GlobalChatType::Level ? ChatConfigType::Tiers
                                                       : ChatConfigType::Public;
    case ChatType::clan:
      return ChatConfigType::Clans;
    case ChatType::Friends:
      return ChatConfigType::Friends;
    case ChatType::zoruZada:
      break;
  }
  return ChatConfigType::None;
}

// --- What others say ---

void Chat::ReceiveMsg(GlobalChatType tab, MessageData message) {
  const Ref<ChatList>& list = ListOf(tab);
  // Stops at a known id before the sound and the counter, so that a message delivered twice is
  // announced and counted once.
  if (!list || list->Knows(message.messageId)) return;
  const bool isPresent = tab == globalChatType;
  if (isPresent && !message.isPrivate && message.property.isReply && IsPlayer(message.property.r_clientId) &&
      !message.isMine) {
    // When somebody answers a message of this player, a sound is played, even while the chat is closed.
    ChatManager::instance->PlayReplySound();
  }
  // A private message counts as unread even with the private tab selected, as long as the window
  // isn't shown.
  if (tab == GlobalChatType::Private && !(isPresent && IsShown()) && !message.isMine) {
    ++unreadPrivateChatsCounter_;
    ShowUnread();
  }
  // Moves the message away, so this must stay behind the checks that read it.
  list->AddSent(std::move(message));
}

// Unlike ReceiveMsg, this neither plays a sound nor raises the unread counter.
void Chat::ReceiveHistory(GlobalChatType tab, std::vector<MessageData> messages) {
  if (const Ref<ChatList>& list = ListOf(tab)) list->AddHistory(std::move(messages));
}

bool Chat::OnMessageRemoved(GlobalChatType tab, const std::string& messageId) {
  // The input learns of the removal even if this window has no list for the tab.
  input->OnMessageRemoved(messageId);
  const Ref<ChatList>& list = ListOf(tab);
  return list && list->MarkRemoved(messageId);
}

void Chat::Drop(const std::string& messageId) {
  for (const Ref<ChatList>& list : {publicChats_, levelChats_, privateChats_}) {
    if (list) list->Drop(messageId);
  }
}

void Chat::ClearPublicMessages() {
  if (publicChats_) publicChats_->Clear();
  if (levelChats_) levelChats_->Clear();
}

// --- Reading ---

const MessageData* Chat::Find(const std::string& messageId) const {
  const Ref<ChatList>& list = ListOf(globalChatType);
  const int index = list ? list->IndexOf(messageId) : -1;
  // The pointer leads into the list's own data, so use it at once and don't keep it while the list
  // may change.
  return index < 0 ? nullptr : &list->GetData()[static_cast<std::size_t>(index)];
}

void Chat::GoToReply(const std::string& messageId) {
  if (const Ref<ChatList>& list = ListOf(globalChatType)) list->GoTo(messageId);
}

void Chat::SetTrueFlag() {
  if (const Ref<ChatList>& list = ListOf(globalChatType)) list->List().JumpToEnd(0.3f);
}

void Chat::OnTapped(const MessageData& message) {
  if (message.isRemoved) return;
  // For a moderator or clan leader a tap jumps to the answered message; for others it begins an
  // answer, except on their own messages.
  if (IsChatAdmin()) {
    GoToReply(message.property.r_messageId);
  } else if (!message.isMine) {
    input->Replay(message, message.isPrivate);
  }
}

// --- Tabs ---

void Chat::OpenTab(GlobalChatType tab) {
  if (!ListOf(tab)) return;
  // Deletes an unfinished message when the player changes to a tab that more people read, since they might send it
  // there by mistake.
  if (tab < globalChatType) input->Clear();
  // Set after the comparison above, which needs the old tab, and before ShowTabs, which reads the
  // new one.
  globalChatType = tab;
  // Must come before ShowTabs, which draws the counter.
  if (tab == GlobalChatType::Private) unreadPrivateChatsCounter_ = 0;
  input->OnTabChanged();
  ShowTabs();
  if (!UIManager::instance->IsGoingBack()) ListOf(tab)->List().Reload(1);
}

void Chat::ShowTabs() {
  for (const auto& [tab, list, toggle] : {std::tuple(GlobalChatType::Public, &publicChats_, &publicTab_),
                                          std::tuple(GlobalChatType::Level, &levelChats_, &levelTab_),
                                          std::tuple(GlobalChatType::Private, &privateChats_, &privateTab_)}) {
    chat::Show(*list, tab == globalChatType);
    if (*toggle) (*toggle)->SetSilently(tab == globalChatType);
  }
  chat::Show(pinHelper, globalChatType == GlobalChatType::Public);
  ShowUnread();
}

void Chat::ShowUnread() {
  chat::Show(unreadPrivateChatsObj_, unreadPrivateChatsCounter_ > 0);
  if (unreadPrivateChatsObj_) {
    // Only the display is capped: with 120 unread messages it says 99, while the counter stays at
    // 120.
    unreadPrivateChatsObj_->FindBelow<Text>()->text = std::to_string(std::min(unreadPrivateChatsCounter_, 99));
  }
}

// --- The window ---

void Chat::OnEnable() {
  ChatManager::instance->Register(*this);
  // Opening the tab that is already set keeps the unfinished message, and resets the unread
  // counter if that tab is Private.
  OpenTab(globalChatType);
  ShowConfigs();
}

void Chat::ShowConfigs() {
  const ChatConfigs& configs = ChatManager::instance->configs;
  // Hides the tab for players of similar levels if there is no chat channel for the player's level.
  const bool hasLevelChat = IsChatAdmin() || ChatManager::instance->TierOfPlayer().isEnable;
  chat::Show(levelTab_, hasLevelChat);
  if (globalChatType == GlobalChatType::Level && !hasLevelChat) OpenTab(GlobalChatType::Public);
  chat::Show(adminPinMsg_, !configs.adminMsg.empty());
  chat::Write(adminText_, configs.adminMsg);
  const bool isClans = chatType == ChatType::clan;
  const std::string& image = isClans ? configs.adminClanImage : configs.adminImage;
  chat::Show(adminPinImage_, !image.empty());
  if (!adminPinImage_ || image.empty()) return;
  adminPinImage_->link = isClans ? configs.adminClanImageLink : configs.adminImageLink;
  adminPinImage_->Show(image);
}

void Chat::ShowLink() {
  const bool canChat = input->publish || RevavIzodaroChat::Get().CanChat();
  // Stores the new state and compares the old one, so the lists are touched only on a change. As
  // isLinked_ starts as true, the signs must start out in their connected look.
  if (std::exchange(isLinked_, canChat) == canChat) return;
  for (const Ref<ChatList>& list : {publicChats_, levelChats_, privateChats_}) {
    if (!list) continue;
    list->noContentObj->Get("silence").SetActive(isLinked_);
    list->noContentObj->Get("noLink").SetActive(!isLinked_);
  }
}

void Chat::Update() {
  ShowLink();
  const Ref<ChatList>& list = ListOf(globalChatType);
  const bool isAway = list && !list->List().IsAtEnd();
  // Compares first, so that the button is switched only when its state changes, not at every
  // update.
  if (scrollDownButton_ && scrollDownButton_->IsActive() != isAway) scrollDownButton_->SetActive(isAway);
}

bool Chat::StepBack() {
  // One press closes one thing: the message menu first, and the input's parts only when that menu
  // isn't open.
  if (!actions->GetObject().IsActive()) return input->CloseOne();
  actions->Close();
  return true;
}

void Chat::DoubleOpen() {
  isLow_ = !isLow_;
  chat::Show(lowSign_, !isLow_);
  chat::Show(highSign_, isLow_);
  if (!frame_) return;
  // In a window 1000 high, `above` is 450: the frame gets 450 shorter and its position moves down
  // by 225. Half the height keeps the lower edge in place if the frame stretches with the window
  // around a central pivot.
  const float above = isLow_ ? GetObject().Size().y * 0.45f : 0;
  frame_->SetSizeDelta({0, -above});
  frame_->SetAnchoredPosition({0, -above / 2});
  if (isLow_) input->ClosePickers();
}

void Chat::MakeHigh() {
  if (isLow_) DoubleOpen();
}

}  // namespace veloria
