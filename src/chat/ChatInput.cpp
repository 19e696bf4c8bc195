#include "chat/ChatInput.h"

#include "chat/Chat.h"
#include "chat/ChatManager.h"
#include "chat/Parts.h"
#include "chat/packs/PackPicker.h"
#include "chat/packs/StickerHelper.h"
#include "chat/voice/MicrophoneRecorder.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Translation.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(ChatInput)

using chat::Show;
using chat::Write;

void ChatInput::Describe(Type& type) {
  type.Field("inputMsg", &ChatInput::inputMsg_);
  type.Field("sendBtn", &ChatInput::sendBtn_);
  type.Field("replyBar", &ChatInput::replyBar_);
  type.Field("nickNameReplayed", &ChatInput::nickNameReplayed_);
  type.Field("msgReplayed", &ChatInput::msgReplayed_);
  type.Field("privateText", &ChatInput::privateText_);
  type.Field("privateLook", &ChatInput::privateLook_);
  type.Field("words", &ChatInput::words_);
  type.Field("obstacle", &ChatInput::obstacle_);
  type.Field("obstacleText", &ChatInput::obstacleText_);
  type.Field("pickerButtons", &ChatInput::pickerButtons_);
  type.Field("recorder", &ChatInput::recorder_);
  type.Field("bar", &ChatInput::bar_);
  type.Field("voiceRecordButton", &ChatInput::voiceRecordButton_);
  type.Field("replyFavoriteStickers", &ChatInput::replyFavoriteStickers_);
  type.OptionalField("stickerPanel", &ChatInput::stickerPanel_);
  type.OptionalField("preDefineChatPanel", &ChatInput::preDefineChatPanel_);
  type.Field("stickersLit", &ChatInput::stickersLit_);
  type.Field("phrasesLit", &ChatInput::phrasesLit_);
  type.Operation("SendMsg", &ChatInput::SendMsg);
  type.Operation("Reaction", &ChatInput::Reaction);
  type.Operation("StartRecording", &ChatInput::StartRecording);
  type.Operation("ResetRecording", &ChatInput::ResetRecording);
  type.Operation("SendVoiceChat", &ChatInput::SendVoiceChat);
  type.Operation("ReplyCancel", &ChatInput::ReplyCancel);
  type.Operation("OpenStickerPanel", &ChatInput::OpenStickerPanel);
  type.Operation("TogglePreDefineChatPanel", &ChatInput::TogglePreDefineChatPanel);
}

Chat& ChatInput::Window() const { return *GetObject().FindAbove<Chat>(); }

void ChatInput::Awake() { ShowReply(); }

// --- Who may write ---

std::optional<ChatObstacle> ChatInput::FindObstacle() const { return ChatObstacle::Find(Window(), reply.has_value()); }

void ChatInput::ShowObstacle() {
  const ChatLimits limits = ChatLimits::OfPlayer();
  inputMsg_->limit = limits.characters;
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
  if (found && obstacleText_->fa != found->fa) obstacleText_->Set(found->fa, found->en);
}

void ChatInput::Update() { ShowObstacle(); }

// --- Answering ---

void ChatInput::Replay(const MessageData& message, bool isPrivate) {
  const bool isFriend = Window().chatType == ChatType::Friends;
  if (isPrivate && !isFriend && !ChatManager::instance->CanTalkPrivately(message.senderId)) {
    return UIManager::instance->OpenErrorPanel("Just For Friends", "فقط برای دوستان");
  }
  const std::optional<MessageData> before = std::exchange(reply, message);
  const bool wasPrivate = std::exchange(privateFlag, isPrivate);
  // To answer is what helps against this obstacle alone.
  if (FindObstacle()) {
    reply = before;
    privateFlag = wasPrivate;
    return;
  }
  ShowReply();
  inputMsg_->Focus();
}

void ChatInput::ReplyCancel() {
  reply.reset();
  privateFlag = Window().chatType == ChatType::Friends;
  ShowReply();
}

void ChatInput::OnTabChanged() {
  ClosePickers();
  ReplyCancel();
}

void ChatInput::ShowReply() {
  const bool isReply = reply.has_value();
  if (replyBar_->IsActive() != isReply) {
    Window().KeepEnd();
    replyBar_->SetActive(isReply);
  }
  if (!isReply) return;
  Write(nickNameReplayed_, reply->property.clientName);
  Write(msgReplayed_, ShortQuote(reply->Quote()));
  Show(privateText_, privateFlag);
  Show(privateLook_, privateFlag);
  replyFavoriteStickers_->SetData(StickerHelper::Instance->GetFavoritePack());
}

// --- Pickers ---

void ChatInput::Toggle(const Ref<Object>& picker) {
  const bool opens = picker && !picker->IsActive();
  ClosePickers();
  if (!opens) return;
  Window().MakeHigh();
  Window().KeepEnd();
  ShowPicker(picker);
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

}  // namespace veloria
