/*
 * Draws one message in a cell of the chat list, and passes taps on it to the chat window. The list
 * uses a cell for many messages in turn, so SetData must set every part anew, also those that the
 * message lacks, or the previous message would show through. The cell keeps only the message's id.
 * When the player taps something, With looks the message up again by this id.
 */
#include "chat/ChatObject.h"

#include "base/DateTime.h"
#include "chat/Chat.h"
#include "chat/ChatActions.h"
#include "chat/ChatInput.h"
#include "chat/Parts.h"
#include "chat/packs/StickerHelper.h"
#include "chat/voice/VoicePlayer.h"
#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/text/Words.h"
#include "engine/ui/Language.h"
#include "net/realtime/chat/RevavIzodaroChat.h"
#include "ui/doors/ProfileDoor.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(ChatObject)

using chat::Show;
using chat::Write;

namespace {

// The reactions are numbered from 1 in the messages, so number 1 is "love" and 5 is "surprise".
// Changing the order would change the pictures of messages already sent.
constexpr const char* reactions[] = {"love", "like", "dislike", "question", "surprise"};

// The text of a chat message. Invitations to a table are written by the server in Persian only, so they get an English
// text here.
std::string OwnWords(const MessageData& data) {
  return ChatActions::IsInvitation(data.property) ? Present({.fa = data.message, .en = "Invitation to a table"})
                                                  : data.message;
}

}  // namespace

void ChatObject::Describe(Type& type) {
  // The templates for bubbles and stickers needn't have all these parts, so the methods check a
  // part before they reach into it.
  VELORIA_OPTIONAL_FIELDS(ChatObject, basePlayer, nickName, verifyImage, time, msg, sticker, stickerLoading, reaction,
                          voice, dozuRizButton, dozuRizButtonText, replied, nickNameReplayed, verifyReplyImage,
                          msgReplayed, privateLook, replyLook, foundLook, bubble, optionsButton);
  VELORIA_FIELDS(ChatObject, ink, removedInk);
  VELORIA_OPERATIONS(ChatObject, GoToReplyMessage, GoToSticker, OnClickAvatar, Option, OnClickDozuRizBtn);
}

void ChatObject::SetData(const MessageData& data, const Chat& chat) {
  // Stores the new id and compares it with the old one. If the same message is only redrawn, its
  // highlight and a running animation continue.
  const bool isOther = std::exchange(messageId_, data.messageId) != data.messageId;
  // In a chat of the type Friends, private messages aren't marked.
  const bool isPrivate = data.isPrivate && chat.chatType != ChatType::Friends;
  ShowSpeaker(data);
  ShowWords(data);
  ShowReply(data);
  Show(privateLook, isPrivate);
  // Marks other people's answers to the player. A private message has its own look, which goes
  // first.
  Show(replyLook, !isPrivate && !data.isMine && data.property.isReply && chat.IsPlayer(data.property.r_clientId));
  // Shows the button that opens the message's menu. A player's own messages have this button only if the player is a
  // moderator, who can remove messages there.
  Show(optionsButton, !data.isRemoved && (!data.isMine || (chat.IsChatAdmin() && !data.isPrivate)));
  if (isOther) Show(foundLook, false);
  if (isOther && bubble) bubble->Stop();
  // An animation that was stopped halfway may leave the bubble at the wrong size. While one is
  // still playing for this message, the scale is left to it.
  if (bubble && !bubble->IsPlaying()) bubble->GetObject().SetLocalScale(1);
}

void ChatObject::ShowNew() {
  if (bubble) bubble->Play();
}

void ChatObject::ShowFound() { Show(foundLook, true); }

void ChatObject::ShowSpeaker(const MessageData& data) {
  const MsgProperty& said = data.property;
  Write(nickName, said.clientName);
  chat::ShowBadge(verifyImage, said.verificationType);
  Write(time, DateTime(data.createAt).Format("HH:mm"));
  if (!basePlayer) return;
  // Packs three kinds of border into one number: -1 for `kingChat`, -2 and below for legendary
  // borders (0 becomes -2, 3 becomes -5), and otherwise the level.
  const int border = said.kingChat ? -1 : said.legendaryBorder >= 0 ? -said.legendaryBorder - 2 : said.levelIndex;
  basePlayer->PlayerSetup({.playerId = data.senderId,
                           .name = said.clientName,
                           .border = border,
                           .avatar = said.avatarIndex,
                           .level = said.levelIndex,
                           .playerType = models::OnlinePlayerType::Player},
                          {});
}

void ChatObject::ShowWords(const MessageData& data) {
  const MsgProperty& said = data.property;
  const bool isLink = said.isDozuRizMessage && !data.isMine;
  // Only numbers from 1 to 5 may reach the `reactions` array, which has five entries.
  const bool hasReaction = !data.isRemoved && said.reaction >= 1 && said.reaction <= 5;
  const bool hasSticker = !data.isRemoved && said.HasSticker();
  // A removed message always has words, namely the notice. Otherwise words appear only if there is
  // no reaction, sticker or voice recording.
  const bool hasWords = data.isRemoved || !(said.reaction > 0 || said.HasSticker() || said.HasVoice());
  Show(msg, hasWords);
  Write(msg, data.isRemoved ? RemovalNotice() : isLink ? ChatActions::LinkText(said) : OwnWords(data));
  if (msg) msg->color = data.isRemoved ? removedInk : ink;
  // Tags are switched on only for another person's invitation. This is set each time, since the
  // cell may have shown an invitation before.
  if (msg) msg->hasTags = !data.isRemoved && isLink && ChatActions::IsInvitation(said);
  Show(reaction, hasReaction);
  if (reaction && hasReaction) {
    reaction->picture = Picture::Named(std::string("chat/reaction-") + reactions[said.reaction - 1]);
  }
  Show(sticker, hasSticker);
  if (sticker && hasSticker) {
    sticker->picture = StickerHelper::instance->GetSticker(said.stickerPackId, said.stickerItemId);
    // When the download is done, ChatList reloads its cells, which leads here again and makes the
    // sticker visible.
    const bool isComing = StickerHelper::instance->IsOnItsWay(said.stickerPackId);
    // While a sticker is being downloaded, its picture is hidden. Otherwise the player would take the placeholder for
    // the sticker itself.
    sticker->color.a = isComing ? 0 : 1;
    Show(stickerLoading, isComing);
  }
  const bool hasVoice = !data.isRemoved && said.HasVoice();
  Show(voice, hasVoice);
  if (voice && hasVoice) voice->SetData(said.voiceObjectId, said.voiceBucketId, said.voiceDuration);
  Show(dozuRizButton, !data.isRemoved && isLink && ChatActions::LeadsSomewhere(said));
  Write(dozuRizButtonText, ChatActions::ButtonText(said));
}

void ChatObject::ShowReply(const MessageData& data) {
  // If the message itself is removed, its quote disappears as well. If only the quoted message is
  // removed, the quote stays and its text becomes the notice.
  Show(replied, data.property.isReply && !data.isRemoved);
  Write(nickNameReplayed, data.property.r_name);
  chat::ShowBadge(verifyReplyImage, data.property.verificationTypeReply);
  Write(msgReplayed, data.isReplyRemoved ? RemovalNotice() : ShortQuote(data.property.r_msg));
}

// Does nothing if the cell lies in no chat, or if the chat no longer has the message.
void ChatObject::With(const std::function<void(Chat&, const MessageData&)>& act) const {
  Chat* chat = GetObject().FindAbove<Chat>();
  const MessageData* data = chat ? chat->Find(messageId_) : nullptr;
  // Works on a copy of the chat message, since the function `act` may remove the original from the list.
  if (data) act(*chat, MessageData(*data));
}

void ChatObject::OnClickAvatar() {
  With([this](Chat& chat, const MessageData& data) {
    const bool canAnswer = chat.HasPrivateTab() && RevavIzodaroChat::Get().CanChat();
    if (!canAnswer || !ProfileDoor::instance) return basePlayer->OnClickAvatar(false);
    // The player may choose much later, when the window is gone or this cell shows another
    // message. So the callback holds a checked reference and its own copy of the message, not
    // `this`.
    ProfileDoor::instance->OpenOptions(basePlayer->GetObject(), data.senderId, [window = Ref<Chat>(chat), data] {
      if (!window) return;
      // PrivateChat is given no message, so Open must come first.
      window->actions->Open(data);
      window->actions->PrivateChat();
    });
  });
}

void ChatObject::GoToReplyMessage() {
  With([](Chat& chat, const MessageData& data) { chat.OnTapped(data); });
}

void ChatObject::GoToSticker() {
  With([](Chat& chat, const MessageData& data) { chat.input->GoToSticker(data.property.stickerPackId); });
}

void ChatObject::Option() {
  With([](Chat& chat, const MessageData& data) { chat.actions->Open(data); });
}

void ChatObject::OnClickDozuRizBtn() {
  // Takes the link from the message in the list, not from the button. ShowWords shows the button
  // only on other people's messages that lead somewhere.
  With([](Chat& chat, const MessageData& data) { chat.actions->FollowLink(data.property); });
}

}  // namespace veloria
