#include "chat/ChatInput.h"

#include "chat/Chat.h"
#include "chat/ChatManager.h"
#include "chat/Parts.h"
#include "chat/packs/PackPicker.h"
#include "chat/packs/StickerHelper.h"
#include "chat/voice/MicrophoneRecorder.h"
#include "engine/Describe.h"
#include "engine/input/Input.h"
#include "engine/text/Words.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Translation.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(ChatInput)

using chat::Show;
using chat::Write;

void ChatInput::Describe(Type& type) {
  VELORIA_FIELDS(ChatInput, inputMsg_, sendBtn_, replyBar_, nickNameReplayed_, verifyReplyImage_, msgReplayed_,
                 privateText_, privateLook_, words_, obstacle_, obstacleText_, pickerButtons_, recorder_, bar_,
                 voiceRecordButton_, replyFavoriteStickers_, noFavorite_, stickersLit_, phrasesLit_);
  VELORIA_OPTIONAL_FIELDS(ChatInput, stickerPanel_, preDefineChatPanel_);
  VELORIA_OPERATIONS(ChatInput, SendMsg, Reaction, StartRecording, ResetRecording, SendVoiceChat, ReplyCancel,
                     OpenStickerPanel, TogglePreDefineChatPanel);
}

Chat& ChatInput::Window() const { return *GetObject().FindAbove<Chat>(); }

void ChatInput::Awake() { ShowReply(); }

// --- Who may write ---

std::optional<ChatObstacle> ChatInput::FindObstacle() const { return ChatObstacle::Find(Window(), reply.has_value()); }

void ChatInput::ShowObstacle() {
  const ChatLimits limits = ChatLimits::OfPlayer();
  inputMsg_->limit = limits.characters;
  inputMsg_->lines = limits.lines;
  const std::optional<ChatObstacle> found = FindObstacle();
  const bool canType = !found;
  if (inputMsg_->interactable != canType || obstacle_->IsActive() == canType) {
    inputMsg_->interactable = canType;
    Show(words_, canType);
    Show(obstacle_, !canType);
    sendBtn_->interactable = canType;
  }
  const bool canPick = !found || found->allowsPhrases;
  if (pickerButtons_->IsActive() != canPick) {
    Show(pickerButtons_, canPick);
    if (!canPick) ClosePickers();
  }
  const bool canSpeak = canType && Window().chatType == ChatType::global && limits.seconds > 0;
  if (voiceRecordButton_->IsActive() != canSpeak) Show(voiceRecordButton_, canSpeak);
  if (found && obstacleText_->fa != found->words.fa) obstacleText_->Set(found->words);
}

void ChatInput::OnEnable() {
  ResetRecording();  // discards a voice message that was still being recorded when the player left the chat
  wantsFocus_ = !UIManager::instance->IsGoingBack();
}

void ChatInput::Update() {
  ShowObstacle();
  // Puts the cursor into the text field when the player has opened a chat or sent a message by mouse, but not on a
  // touch screen, where the keyboard would cover half of the messages. The text field is hidden while the player
  // records a voice message.
  const bool canType = inputMsg_->interactable && inputMsg_->IsActiveAndEnabled();
  if (std::exchange(wantsFocus_, false) && canType && !Input::Get().IsByFinger()) inputMsg_->Focus();
}

// --- Answering ---

void ChatInput::Replay(const MessageData& message, bool isPrivate) {
  const bool isFriend = Window().chatType == ChatType::Friends;
  if (isPrivate && !isFriend && !ChatManager::instance->CanTalkPrivately(message.senderId)) {
    return Tell({.fa = "فقط برای دوستان", .en = "Just for friends"});
  }
  // While a voice message for one person is recorded but not sent, the player can't start to answer somebody else, who
  // might get it by mistake.
  if (recorder_->IsShown() && !writesTo_.empty() && writesTo_ != message.senderId) {
    return Tell({.fa = "پیام صوتی شما هنوز فرستاده نشده است", .en = "Your voice message isn't sent yet"});
  }
  const std::optional<MessageData> before = std::exchange(reply, message);
  const bool wasPrivate = std::exchange(privateFlag, isPrivate);
  // Checks whether the player may write this answer. Some players may only answer messages, and some may only send
  // ready-made phrases.
  const std::optional<ChatObstacle> obstacle = FindObstacle();
  if (obstacle && !obstacle->allowsPhrases) {
    reply = before;
    privateFlag = wasPrivate;
    return;
  }
  ShowReply();
  TurnToReceiver();
  // Puts the cursor into the chat's text field, unless the player may not write there.
  if (!obstacle) inputMsg_->Focus();
}

void ChatInput::ReplyCancel() {
  reply.reset();
  privateFlag = Window().chatType == ChatType::Friends;
  ShowReply();
}

void ChatInput::OnTabChanged() {
  ClosePickers();
  ReplyCancel();
  wantsFocus_ = !UIManager::instance->IsGoingBack();
}

void ChatInput::Clear() {
  if (writesTo_.empty()) inputMsg_->SetText("");
  ReplyCancel();
  TurnToReceiver();
  ResetRecording();
}

std::string ChatInput::Receiver() const {
  if (Window().chatType == ChatType::Friends) return chatPlayerId;
  return privateFlag && reply ? reply->senderId : "";
}

void ChatInput::TurnToReceiver() {
  const std::string now = Receiver();
  const std::string before = std::exchange(writesTo_, now);
  if (now == before) return;
  if (!before.empty()) {
    begun_[before] = inputMsg_->Text();
    inputMsg_->SetText("");
  }
  if (inputMsg_->Text().empty()) inputMsg_->SetText(begun_[now]);
}

void ChatInput::OnMessageRemoved(const std::string& messageId) {
  if (!reply || reply->messageId != messageId) return;
  reply->isRemoved = true;
  ShowReply();
}

void ChatInput::ShowReply() {
  const bool isReply = reply.has_value();
  Show(replyBar_, isReply);
  if (!isReply) return;
  Write(nickNameReplayed_, reply->property.clientName);
  chat::ShowBadge(verifyReplyImage_, reply->property.verificationType);
  Write(msgReplayed_, ShortQuote(reply->Quote(), 12, true));
  Show(privateText_, privateFlag);
  Show(privateLook_, privateFlag);
  const ChatPack favorites = StickerHelper::instance->GetFavoritePack();
  Show(noFavorite_, favorites.items.empty());
  replyFavoriteStickers_->SetData(favorites);
}

// --- Pickers ---

void ChatInput::Toggle(const Ref<Object>& picker) {
  const bool opens = picker && !picker->IsActive();
  ClosePickers();
  if (!opens) return;
  Window().MakeHigh();
  ShowPicker(picker);
  // When the player taps the button for stickers or phrases twice quickly, the second tap would hit the picker that has
  // opened in the button's place. So that tap is ignored.
  Input::Get().ExpectNewTap();
}

void ChatInput::ShowPicker(const Ref<Object>& picker) {
  for (const auto& [panel, lit] :
       {std::pair(&stickerPanel_, &stickersLit_), std::pair(&preDefineChatPanel_, &phrasesLit_)}) {
    const bool isOpen = picker && *panel == picker;
    Show(*panel, isOpen);
    Show(*lit, isOpen);
  }
}

void ChatInput::OpenStickerPanel() { Toggle(stickerPanel_); }
void ChatInput::TogglePreDefineChatPanel() { Toggle(preDefineChatPanel_); }

void ChatInput::GoToSticker(int packId) {
  if (!stickerPanel_ || !pickerButtons_->IsActive()) return;
  if (!stickerPanel_->IsActive()) OpenStickerPanel();
  stickerPanel_->FindBelow<PackPicker>()->GoToPack(packId);
}

void ChatInput::ClosePickers() { ShowPicker({}); }

bool ChatInput::CloseOne() {
  const bool isPicking = std::ranges::any_of(std::array{stickerPanel_, preDefineChatPanel_},
                                             [](const Ref<Object>& panel) { return panel && panel->IsActive(); });
  const bool isAnswering = reply.has_value();
  isPicking ? ClosePickers() : ReplyCancel();
  return isPicking || isAnswering;
}

}  // namespace veloria
