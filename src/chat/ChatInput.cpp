#include "chat/ChatInput.h"

#include <future>

#include "chat/AdminCommands.h"
#include "chat/Chat.h"
#include "chat/ChatManager.h"
#include "chat/Parts.h"
#include "chat/packs/PackPicker.h"
#include "chat/packs/StickerHelper.h"
#include "chat/voice/AudioUtil.h"
#include "chat/voice/FileStorageUtil.h"
#include "chat/voice/MicrophoneRecorder.h"
#include "economy/Balances.h"
#include "economy/VerificationManager.h"
#include "economy/VipManager.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Translation.h"
#include "settings/GameSettings.h"
#include "ui/UIManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ChatInput)

using chat::Show;
using chat::Write;

namespace {

constexpr int channelTtl = 1440;
constexpr int privateTtl = 60;
constexpr int friendTtl = 4320;
// For readers that know neither stickers nor voices.
constexpr const char* onlyForOthers = "Message Not Supported";

// What a badge allows.
struct Limits {
  int characters;
  int seconds;  // of a voice; 0: none
};
Limits PlayerLimits() {
  switch (VerificationManager::GetVerificationType()) {
    case VerificationType::Gold:
      return {1000, 120};
    case VerificationType::Blue:
      return {500, 0};
    case VerificationType::Green:
      return {250, 30};
    default:
      return {150, 0};
  }
}

std::string WithoutTags(std::string_view text) {
  std::string words;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const std::size_t end = text[i] == '<' ? text.find('>', i) : text.npos;
    if (end != text.npos) {
      i = end;
    } else {
      words += text[i];
    }
  }
  return words;
}

std::string Word(bool value) { return value ? "True" : "False"; }
std::string Word(int value) { return std::to_string(value); }
std::string Word(VerificationType value) { return std::to_string(static_cast<int>(value)); }

}  // namespace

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

void ChatInput::Awake() {
  inputMsg_->limit = PlayerLimits().characters;
  ShowReply();
}

// --- Who may write ---

std::optional<ChatInput::Obstacle> ChatInput::FindObstacle() const {
  const Chat& chat = Window();
  const ChatManager& manager = *ChatManager::instance;
  if (!manager.BanReason().empty()) return Obstacle{manager.BanReason(), manager.BanReason()};
  if (const int seconds = manager.SecondsOfPause()) {
    const std::string left = std::to_string(seconds);
    return Obstacle{"کمی صبر کنید: " + left, "Please wait: " + left};
  }
  const bool isAdmin = chat.IsChatAdmin();
  const ChatConfig config = manager.configs.GetChatConfig(chat.ConfigType());
  if (config.isClosed && !isAdmin) return Obstacle{"گفتگو بسته است", "The chat is closed"};
  if (chat.ConfigType() == ChatConfigType::Public && Balances::Level() < config.minLevel) {
    const std::string level = std::to_string(config.minLevel);
    return Obstacle{"حداقل سطح " + level + " نیاز است", "Minimum level " + level + " required"};
  }
  const bool isVip = VipManager::VIP();
  if (GameSettings::IsChatPhoneRequired()) {
    const bool hasPhone = Preferences::GetInt("sms_verified") == 1;
    if (!hasPhone && !isVip) {
      return Obstacle{"برای ارسال پیام اشتراک VIP+ و ثبت شماره موبایل الزامی است",
                      "Registered phone number and VIP+ needed for send message"};
    }
    if (!hasPhone) {
      return Obstacle{"برای ارسال پیام ثبت شماره موبایل الزامی است", "Registered phone number needed for send message"};
    }
  }
  if ((config.needVip || GameSettings::IsChatPhoneRequired()) && !isVip) {
    return Obstacle{"برای ارسال پیام اشتراک VIP+ الزامی است", "VIP+ for send message"};
  }
  if (chat.chatType == ChatType::global && chat.globalChatType == GlobalChatType::Private && !reply) {
    return Obstacle{"برای گفتگوی خصوصی به پیام کسی پاسخ دهید", "Answer somebody's message to talk in private"};
  }
  const bool isFree = isAdmin || (config.greenVerificationNormalChat &&
                                  VerificationManager::GetVerificationType() == VerificationType::Green);
  if (config.chatVisibility == ChatVisibility::PreDefine && !isFree) {
    return Obstacle{"فقط پیام‌های آماده", "Ready phrases only", true};
  }
  return {};
}

void ChatInput::ShowObstacle() {
  const std::optional<Obstacle> found = FindObstacle();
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
  const bool canSpeak = canType && Window().chatType == ChatType::global && PlayerLimits().seconds > 0;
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

// --- Sending ---

void ChatInput::SendMsg() {
  if (!inputMsg_->Text().empty()) Send({.text = inputMsg_->Text()});
}

void ChatInput::Send(ChatDraft draft) {
  ClosePickers();
  if (!RevavIzodaroChat::Get().CanChat()) {
    log::Warning("Cant Send Msg");
    return UIManager::instance->OpenErrorPanel("You cant send message right now!",
                                               "الان نمی‌توانید پیام بفرستید!");
  }
  const std::optional<Obstacle> obstacle = FindObstacle();
  if (obstacle && !obstacle->allowsPhrases) return;
  AdminCommands::Order(Window(), std::move(draft), [self = Ref<ChatInput>(this)](const ChatDraft& ordered) {
    if (self) self->SendNow(ordered);
  });
}

void ChatInput::SendNow(const ChatDraft& draft) {
  const bool isSticker = draft.packId >= 0;
  if (ChatManager::instance->IsChatOk(draft.text)) {
    const std::optional<ChatRoute> route = RouteOf(draft);
    if (!route) return Finish();
    // What is too much stays written until the pause is over.
    if (route->receiver.empty() && !Window().IsChatAdmin() && !ChatManager::instance->CountMessage()) return;
    const std::string text = WithoutTags(draft.text);
    AudioManager::instance->PlayAudioEffect(AudioManager::instance->bubble);
    Publish(*route, isSticker ? onlyForOthers : text.empty() ? "reaction" : text);
  }
  Finish();
}

void ChatInput::Finish() {
  inputMsg_->SetText("");
  ReplyCancel();
  Window().SetTrueFlag();
}

// --- Voices ---

void ChatInput::StartRecording() {
  ClosePickers();
  AudioManager::instance->SetMixerForLocalVoiceRecorder(false);
  Show(bar_, false);
  Show(recorder_, true);
  recorder_->timeToRecord = PlayerLimits().seconds;
  recorder_->StartRecording();
}

void ChatInput::ResetRecording() {
  AudioManager::instance->SetMixerForLocalVoiceRecorder(true);
  Show(recorder_, false);
  Show(bar_, true);
}

void ChatInput::SendVoiceChat() {
  const int seconds = static_cast<int>(recorder_->RecordingTime());
  std::vector<float> samples = recorder_->TakeSamples();
  ResetRecording();
  std::optional<ChatRoute> route = FindObstacle() ? std::nullopt : RouteOf({});
  if (samples.empty() || !route) return;
  // Voices have no channel of their own in each level.
  if (!privateFlag) route->channels = {Window().channelName};
  StartRoutine(Upload(std::move(samples), seconds, std::move(*route)));
  Finish();
}

Routine ChatInput::Upload(std::vector<float> samples, int seconds, ChatRoute route) {
  constexpr int quality = 48;
  struct Encoding {
    std::future<std::string> bytes;
    bool IsDone() const { return bytes.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
  };
  const auto encoding = std::make_shared<Encoding>(
      std::async(std::launch::async, [&] { return AudioUtil::ToMp3Data(samples, 1, Microphone::rate, quality); }));
  co_await encoding;
  const std::string voice = encoding->bytes.get();
  const auto fail = [](const std::string& problem) {
    log::Error("SendVoiceChat Err: " + problem);
    UIManager::instance->OpenErrorPanel("Voice Message Send Fail", "ارسال پیام صوتی با خطا مواجه شد");
  };
  const auto publish = [self = Ref<ChatInput>(this), route](const RevavIzodaroFileStorageObjectInfo& info) {
    ChatRoute spoken = route;
    spoken.properties["voice_id"] = info.ObjectId;
    spoken.properties["voice_bucket"] = info.ObjectBucket;
    const auto duration = info.Properties.find("duration");
    spoken.properties["voice_duration"] = duration == info.Properties.end() ? "0" : duration->second;
    if (self) self->Publish(spoken, onlyForOthers);
  };
  FileStorageUtil::InitFileStorage(
      [=] {
        FileStorageUtil::SendVoiceMessage(voice, {{"duration", std::to_string(seconds)}}, publish,
                                          [fail](const RevavIzodaroFileStorageError& error) { fail(error.Message); });
      },
      [fail] { fail("InitFileStorage Failed"); });
}

// --- Ways ---

std::vector<std::string> ChatInput::Channels() const {
  const Chat& chat = Window();
  const ChatConfigs& configs = ChatManager::instance->configs;
  if (chat.chatType != ChatType::global || chat.globalChatType != GlobalChatType::Level) return {chat.channelName};
  if (!chat.IsChatAdmin()) return {ChatManager::instance->TierOfPlayer().serverID};
  // A moderator answers where he was asked, and else speaks to all levels.
  if (reply) return {configs.GetChatTierByLevel(reply->property.levelIndex).serverID};
  std::vector<std::string> all;
  for (const LevelChatTier& tier : configs.levelChatTiers) all.push_back(tier.serverID);
  return all;
}

std::optional<ChatRoute> ChatInput::RouteOf(const ChatDraft& draft) const {
  ChatRoute route{.properties = Sign(draft)};
  if (!privateFlag) {
    route.channels = Channels();
    route.ttl = channelTtl;
    return route;
  }
  const bool isFriend = Window().chatType == ChatType::Friends;
  route.receiver = isFriend ? chatPlayerId : reply ? reply->senderId : "";
  route.ttl = isFriend ? friendTtl : privateTtl;
  if (route.receiver.empty()) return {};
  return route;
}

void ChatInput::Publish(const ChatRoute& route, const std::string& text) {
  RevavIzodaroChat& service = RevavIzodaroChat::Get();
  log::Guard("Cant Send Msg", [&] {
    if (!route.receiver.empty()) service.SendPrivateMessage(route.receiver, text, route.ttl, route.properties);
    for (const std::string& channel : route.channels) {
      service.PublishMessage(channel, text, route.ttl, route.properties);
    }
  });
}

chat::Properties ChatInput::Sign(const ChatDraft& draft) const {
  const Chat& chat = Window();
  const MessageData answered = reply.value_or(MessageData());
  const ChatConfig config = ChatManager::instance->configs.GetChatConfig(chat.ConfigType());
  const bool isSticker = draft.packId >= 0;
  return {{"NickName", Preferences::GetString("name")},
          {"xp_level", Word(Balances::Level())},
          {"avatar", Word(Preferences::GetInt("avatarselected", 43))},
          {"reply", Word(reply.has_value())},
          {"r_name", answered.property.clientName},
          {"r_msg", reply ? answered.Quote() : ""},
          {"r_messageId", answered.messageId},
          {"r_clientId", answered.senderId},
          {"reaction", Word(draft.reaction)},
          {"private", Word(privateFlag)},
          {"king", Word(GameSettings::Is_King())},
          {"legendary_boarder", Word(Preferences::GetInt("bought_border", -1))},
          {"channelName", chat.channelName},
          {"verification_type", Word(VerificationManager::GetVerificationType())},
          {"r_verification_type", Word(answered.property.verificationType)},
          {"voice_id", ""},
          {"voice_bucket", ""},
          {"pin_payload", draft.pinPayload},
          {"unpin_type", draft.unpinType},
          {"app_version", Application::Version()},
          {"sticker_pack_id", isSticker ? Word(draft.packId) : ""},
          {"sticker_item_id", isSticker ? Word(draft.itemId) : ""},
          {"visibility_type", Word(static_cast<int>(config.chatVisibility))}};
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
