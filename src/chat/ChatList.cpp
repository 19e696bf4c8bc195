/*
 * Keeps the messages of one chat tab and picks the template in which each is drawn. Old messages
 * from the server are merged and sorted in AddHistory, while AddSent appends a new one at the end.
 * Ids passed to Drop stay in `dropped_` even after Clear, so that later history can't bring those
 * messages back. AddSent notes an id in `said_`, and Show uses it up when it plays the animation.
 */
#include "chat/ChatList.h"

#include "chat/Chat.h"
#include "chat/packs/StickerHelper.h"
#include "ui/lists/EmptyList.h"

namespace veloria {

VELORIA_COMPONENT(ChatList)

void ChatList::Clear() {
  noContentObj->FindBelow<EmptyList>()->isKnown = false;
  SetEmpty();
}

void ChatList::Drop(const std::string& messageId) {
  dropped_.insert(messageId);
  if (const int index = IndexOf(messageId); index >= 0) Remove(index);
}

void ChatList::AddHistory(std::vector<MessageData> messages) {
  noContentObj->FindBelow<EmptyList>()->isKnown = true;
  std::set<std::string> told;
  // Dropped ids are tested first, so they don't get into `told`. Inserting a repeated id fails,
  // which leaves just its first copy.
  std::erase_if(messages, [&](const MessageData& message) {
    return dropped_.contains(message.messageId) || !told.insert(message.messageId).second;
  });
  if (messages.empty()) return;
  const MessageData first = *std::ranges::min_element(messages, {}, &MessageData::createAt);
  std::vector<MessageData> all = GetData();
  // Suppose the list has A at time 10, B at 20 and C at 30, and the server sends B and D at 40.
  // Then `first` is B: C goes, since it is newer but wasn't told, and A stays, since it is older
  // than B.
  const auto gone = std::erase_if(all, [&](const MessageData& one) {
    return one.channel == first.channel && one.createAt >= first.createAt && !told.contains(one.messageId);
  });
  const auto known = std::ranges::count_if(all, [&](const auto& one) { return told.contains(one.messageId); });
  // Nothing has disappeared and nothing is new, so the list isn't loaded again.
  if (gone == 0 && known == std::ssize(told)) return;
  std::erase_if(all, [&](const MessageData& one) { return told.contains(one.messageId); });
  all.insert(all.end(), std::make_move_iterator(messages.begin()), std::make_move_iterator(messages.end()));
  std::ranges::stable_sort(all, {}, &MessageData::createAt);
  LoadData(std::move(all), List().IsAtEnd() ? Reload::AtEnd : Reload::InPlace);
}

void ChatList::AddSent(MessageData message) {
  // Removes the oldest messages when a chat has too many, unless the player is reading them. While the chat is closed,
  // it keeps fewer messages, since opening it must measure the height of each.
  constexpr int most = 10000, dropped = 1000, mostUnseen = 300;
  const int count = static_cast<int>(GetData().size());
  const std::vector<ListCell*> seen = List().Cells();
  const bool isRead = !seen.empty() && seen.front()->dataIndex <= dropped;
  if (!IsShown() && count >= mostUnseen) {
    // Of 300 messages 1 goes, of 450 go 151: 299 remain, and the new one makes 300.
    Remove(0, count - mostUnseen + 1);
  } else if (count >= most && !isRead) {
    Remove(0, dropped);
  }
  // Must come before Append, since the message is moved away there.
  said_ = message.messageId;
  Append({std::move(message)});
}

void ChatList::GoTo(const std::string& messageId) {
  const int index = IndexOf(messageId);
  if (index < 0) return;
  const auto light = [this, index] {
    for (ListCell* cell : List().Cells()) {
      if (cell->dataIndex == index) cell->GetObject().FindBelow<ChatObject>()->ShowFound();
    }
  };
  List().JumpTo(index, {.viewPart = 0.3f, .seconds = 0.2f, .onDone = light});
}

bool ChatList::MarkRemoved(const std::string& messageId) {
  bool isHere = false;
  for (int i = 0; i < static_cast<int>(GetData().size()); ++i) {
    const MessageData& item = GetData()[static_cast<std::size_t>(i)];
    const bool isIt = item.messageId == messageId;
    if (!isIt && item.property.r_messageId != messageId) continue;
    MessageData changed = item;
    (isIt ? changed.isRemoved : changed.isReplyRemoved) = true;
    Change(i, std::move(changed));
    // Quotes are changed too, but only the message itself counts for the result.
    isHere |= isIt;
  }
  return isHere;
}

Chat& ChatList::Window() const {
  Chat* chat = GetObject().FindAbove<Chat>();
  if (!chat) throw Error("a ChatList must lie in a Chat");
  return *chat;
}

// Draws the chat's messages again when stickers have been downloaded, since some messages may contain them.
void ChatList::Awake() {
  StickerHelper::instance->changed.Add(*this, [this](int) { ReloadList(Reload::InPlace); });
}

void ChatList::Show(ChatObject& view, const MessageData& item) {
  view.SetData(item, Window());
  // Plays the animation of a new chat message when the message is visible for the first time.
  if (item.messageId != said_ || !view.GetObject().IsActive()) return;
  // Cleared so that the animation doesn't run again when the same message is redrawn.
  said_.clear();
  view.ShowNew();
}

const Ref<ChatObject>& ChatList::TemplateFor(const MessageData& item) const {
  const Chat& chat = Window();
  // A removed sticker needs the bubble for its notice, and a sticker with a voice recording is
  // drawn in a bubble, too.
  const bool hasBubble = item.isRemoved || !item.property.HasSticker() || item.property.HasVoice();
  if (item.isMine) return hasBubble ? chat.myChatObj : chat.myStickerObj;
  if (item.property.isDozuRizMessage && !item.property.isReply && !item.isRemoved) return chat.dozuRizMsgObj;
  return hasBubble ? chat.otherChatObj : chat.otherStickerObj;
}

}  // namespace veloria
