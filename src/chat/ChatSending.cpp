#include "base/OutsideWork.h"
#include "base/Threads.h"
#include "base/Trim.h"
#include "chat/AdminCommands.h"
#include "chat/Chat.h"
#include "chat/ChatInput.h"
#include "chat/ChatManager.h"
#include "chat/Outbox.h"
#include "chat/Parts.h"
#include "chat/voice/MicrophoneRecorder.h"
#include "chat/voice/VoicePlayer.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/InputField.h"
#include "net/voice/AudioUtil.h"
#include "player/OwnId.h"
#include "player/economy/Balances.h"
#include "player/economy/VerificationManager.h"
#include "services/plugins/FileStorageUtil.h"
#include "services/settings/GameSettings.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

// This file holds the part of ChatInput that sends what was written, chosen or recorded.

namespace veloria {

using chat::Show;

namespace {

constexpr int channelTtl = 1440;
constexpr int privateTtl = 60;
constexpr int friendTtl = 4320;
// Old versions of the game can't show stickers and voice messages. They show this text instead.
constexpr const char* onlyForOthers = "Message Not Supported";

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

void ChatInput::SendMsg() {
  const std::string_view said = Trim(inputMsg_->Text());
  if (!said.empty() && !FindObstacle()) Send({.text = std::string(said), .isTyped = true});
}

bool ChatInput::CheckLink() const {
  if (publish || RevavIzodaroChat::Get().CanChat()) return true;
  log::Warning("Cant Send Msg");
  Tell({.fa = "در حال حاضر نمی‌توانید پیام ارسال کنید!",
        .en = "You can't send messages right now!"});
  return false;
}

void ChatInput::Send(ChatDraft draft) {
  ClosePickers();
  if (!CheckLink()) return;
  const std::optional<ChatObstacle> obstacle = FindObstacle();
  if (obstacle && !obstacle->allowsPhrases) return;
  const std::optional<ChatRoute> route = RouteOf(draft);
  if (!route) return Finish(draft);
  // Remembers the receiver of the message now. A moderator's command goes to the server first, and while the moderator
  // waits for the answer, they may choose another receiver in the chat.
  const auto send = [self = Ref<ChatInput>(this), route](const ChatDraft& ordered) {
    if (self) self->SendNow(ordered, *route);
  };
  AdminCommands::SendCommand(Window(), std::move(draft), send);
}

void ChatInput::SendNow(const ChatDraft& draft, ChatRoute route) {
  const bool isSticker = draft.packId >= 0;
  route.properties["pin_payload"] = draft.pinPayload;
  route.properties["unpin_type"] = draft.unpinType;
  // Pinned notices always go to the public channel, even if the moderator has opened another tab of the chat.
  if (!draft.pinPayload.empty() || !draft.unpinType.empty()) route.channels = {Window().channelName};
  if (ChatManager::instance->IsChatOk(draft.text)) {
    // If the player has sent too many public messages, this one isn't sent. Its text stays in the text field, so that
    // the player can send it after a pause.
    ChatManager& manager = *ChatManager::instance;
    const bool isCounted = !publish && route.receiver.empty() && !manager.configs.IsModerator(OwnId());
    if (isCounted && !manager.CountMessage()) return;
    const std::string text = WithoutTags(draft.text);
    PlaySound(AudioManager::instance->bubble);
    const std::string shown = isSticker ? onlyForOthers : text.empty() ? "reaction" : text;
    publish ? publish(shown, route.properties) : Outbox::instance->Send(route, shown);
    if (sent) sent();
  } else {
    Tell(politeWordsOnly);
  }
  Finish(draft);
}

void ChatInput::Finish(const ChatDraft& draft) {
  if (draft.isTyped) inputMsg_->SetText("");
  ReplyCancel();
  TurnToReceiver();  // removes text that was meant for one person, since the next message may go to everybody
  Window().SetTrueFlag();
  wantsFocus_ = true;
}

// --- Voices ---

void ChatInput::StartRecording() {
  ClosePickers();
  Show(bar_, false);
  Show(recorder_, true);
  recorder_->timeToRecord = ChatLimits::OfPlayer().seconds;
  recorder_->StartRecording();
}

void ChatInput::ResetRecording() {
  Show(recorder_, false);
  Show(bar_, true);
}

void ChatInput::SendVoiceChat() {
  // If the voice message can't be sent now, the recording is kept, so that the player can try again.
  recorder_->StopRecording();
  if (!CheckLink()) return;
  if (const std::optional<ChatObstacle> obstacle = FindObstacle()) return Tell(obstacle->words);
  const int seconds = static_cast<int>(recorder_->RecordingTime());
  std::vector<float> samples = recorder_->TakeSamples();
  ResetRecording();
  std::optional<ChatRoute> route = RouteOf({});
  if (samples.empty() || !route) return;
  // Voice messages go to the public channel, and not to the channel for the player's level.
  if (!privateFlag) route->channels = {Window().channelName};
  // The upload runs on the chat manager, so that it continues if the player closes the chat.
  ChatManager::instance->StartRoutine(Upload(std::move(samples), seconds, std::move(*route)));
  Finish({});
}

Routine ChatInput::Upload(std::vector<float> samples, int seconds, ChatRoute route) {
  constexpr int quality = 48;
  const OutsideWork awaited;
  const std::shared_ptr<void> isOnItsWay = Outbox::instance->voices;
  struct Encoding {
    std::future<std::string> bytes;
    bool IsDone() const { return bytes.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
  };
  const auto encoding = std::make_shared<Encoding>(DoInBackground(
      [samples = std::move(samples)] { return AudioUtil::ToMp3Data(samples, 1, Microphone::rate, quality); }));
  co_await encoding;
  const std::string voice = encoding->bytes.get();
  const auto fail = [](const std::string& problem) {
    log::Error("SendVoiceChat Err: " + problem);
    Tell({.fa = "ارسال پیام صوتی با خطا مواجه شد", .en = "Voice message not sent"});
  };
  const auto publish = [route, voice, isOnItsWay](const RevavIzodaroFileStorageObjectInfo& info) {
    VoicePlayer::instance->Keep(info.ObjectId, voice);
    ChatRoute spoken = route;
    spoken.properties["voice_id"] = info.ObjectId;
    spoken.properties["voice_bucket"] = info.ObjectBucket;
    const auto duration = info.Properties.find("duration");
    spoken.properties["voice_duration"] = duration == info.Properties.end() ? "0" : duration->second;
    Outbox::instance->Send(spoken, onlyForOthers);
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
  // Each range of levels has a chat channel of its own. A moderator's answer to a message goes to the channel of that
  // message; their other messages go to all of these channels.
  if (reply) return {reply->channel};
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
  route.receiver = Receiver();
  route.ttl = isFriend ? friendTtl : privateTtl;
  if (route.receiver.empty()) return {};
  return route;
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

}  // namespace veloria
