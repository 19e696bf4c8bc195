#include "chat/ChatActions.h"

#include "chat/Chat.h"
#include "chat/ChatInput.h"
#include "chat/ChatManager.h"
#include "chat/DozuRizUtil.h"
#include "chat/Parts.h"
#include "engine/Describe.h"
#include "engine/platform/Application.h"
#include "engine/text/Words.h"
#include "engine/ui/Language.h"
#include "games/online/core/PresentRoom.h"
#include "player/economy/VipManager.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(ChatActions)

using Kind = models::DozuRizMessageType;

namespace {

// Links that begin like this lead to a film or news item of the cinema, the game's page for films and news. The item's
// number follows.
constexpr std::string_view cinemaLink = "cinema://";

// Finds the first web address or link in a chat message; empty if there is none.
std::string AddressIn(const std::string& text) {
  const std::size_t begin = std::min({text.find("https://"), text.find("http://"), text.find(cinemaLink)});
  return begin == text.npos ? "" : text.substr(begin, text.find_first_of(" \n", begin) - begin);
}

}  // namespace

void ChatActions::Describe(Type& type) {
  VELORIA_FIELDS(ChatActions, speaker_, quote_, pinBtn_, pinVote_, pinVideo_, removeBtn_, reportGo_, replyButton_,
                 privateButton_, linkButton_);
  VELORIA_OPERATIONS(ChatActions, Close, Replay, PrivateChat, Report, OpenAddress, PinMessage, PinVoteMessage,
                     PinVideoMessage, Remove);
}

Chat& ChatActions::Window() const { return *GetObject().FindAbove<Chat>(); }

void ChatActions::Open(const MessageData& message) {
  message_ = message;
  speaker_->text = message.property.clientName;
  quote_->text = ShortQuote(message.Quote(), 48);
  const Chat& chat = Window();
  const bool isModerators =
      chat.channelName == "Global" && ChatManager::instance->configs.IsModerator(message.senderId);
  const bool keepsOrder = chat.IsChatAdmin() && !message.isPrivate;
  chat::Show(removeBtn_, keepsOrder);
  for (const Ref<Object>* button : {&pinBtn_, &pinVote_, &pinVideo_}) {
    chat::Show(*button, keepsOrder && chat.pinHelper);
  }
  if (GameSettings::Setting("pin_video", std::string()).empty()) chat::Show(pinVideo_, false);
  // Hides the "report" button for ready-made phrases, which can't offend anybody. Players with a green badge can write
  // freely, so their messages can always be reported.
  const ChatConfig config = ChatManager::instance->configs.GetChatConfig(chat.ConfigType());
  const bool isPhrase = config.chatVisibility == ChatVisibility::PreDefine &&
                        message.property.visibility == ChatVisibility::PreDefine &&
                        message.property.verificationType != VerificationType::Green;
  chat::Show(reportGo_, VipManager::VIP() && !isModerators && !isPhrase && !message.isMine);
  chat::Show(replyButton_, !message.isMine);
  chat::Show(privateButton_, chat.HasPrivateTab() && !message.isMine);
  chat::Show(linkButton_, !AddressIn(message.message).empty());
  GetObject().SetActive(true);
}

void ChatActions::Replay() {
  Close();
  Window().input->Replay(message_, message_.isPrivate);
}

void ChatActions::PrivateChat() {
  Close();
  Chat& chat = Window();
  // Opens the tab for private messages, unless it is open already. Opening it again would cancel the answer that the
  // player has begun.
  const bool isElsewhere = chat.globalChatType != GlobalChatType::Private;
  if (isElsewhere && ChatManager::instance->CanTalkPrivately(message_.senderId)) chat.OnClickOpenPrivateChatsPanel();
  chat.input->Replay(message_, true);
}

void ChatActions::Report() {
  Close();
  const auto report = [chat = Ref<Chat>(Window()), message = message_] {
    std::string words = message.message;
    std::erase_if(words, [](char sign) { return sign == '\n' || sign == '\r'; });
    const auto onDone = [chat, id = message.messageId](const Post::Respond&) {
      if (chat && !chat->IsChatAdmin()) chat->Drop(id);
    };
    Social::ReportClientNew("chat", message.senderId, words, "", onDone, {}, std::chrono::seconds(60));
  };
  PopupManager::instance->CreatePopup({.fa = "این پیام گزارش شود؟", .en = "Report this message?"},
                                      PopupManager::type::Question, [report](bool isSure) {
                                        PopupManager::instance->ClosePopup();
                                        if (isSure) report();
                                      });
}

void ChatActions::OpenAddress() {
  Close();
  const std::string address = AddressIn(message_.message);
  if (address.starts_with(cinemaLink)) {
    const Json film = Json::Record{{"1", address.substr(cinemaLink.size())}};
    FollowLink({.dozuRizMessageType = Kind::Cinema, .dozuRizPayload = film.Write()});
  } else {
    Application::OpenAddress(address);
  }
}

void ChatActions::Pin(const char* command) {
  Close();
  Window().input->Replay(message_, false);
  Window().input->SendPreDefineChat(command);
}

void ChatActions::Remove() {
  Close();
  RevavIzodaroChat& service = RevavIzodaroChat::Get();
  if (service.CanChat()) service.RemoveChannelMessage(message_.channel, message_.messageId);
}

bool ChatActions::IsInvitation(const MsgProperty& message) { return message.dozuRizMessageType == Kind::RoomId; }

// The label of the button below a chat message. Invitations to a table contain it only in Persian, so the English label
// is added here.
std::string ChatActions::ButtonText(const MsgProperty& message) {
  const std::string& caption = message.dozuRizButtonText;
  return IsInvitation(message) ? Present({.fa = caption, .en = "Join"}) : caption;
}

std::string ChatActions::LinkText(const MsgProperty& message) {
  constexpr const char* unknown = "Message not supported";
  if (IsInvitation(message)) {
    const auto words = DozuRizUtil::GetDozuRizJoinRoomMessage(message.dozuRizPayload);
    return !words ? unknown : Present(*words);
  }
  return message.dozuRizMessageType == Kind::None ? unknown : message.dozuRizMessage;
}

bool ChatActions::LeadsSomewhere(const MsgProperty& message) {
  return DozuRizUtil::WayOf(message.dozuRizMessageType, message.dozuRizPayload) != nullptr;
}

void ChatActions::FollowLink(const MsgProperty& message) {
  if (PresentRoom::IsIn()) {
    return Tell({.fa = "امکان باز کردن این بخش در صفحهٔ جستجوی بازی وجود ندارد",
                 .en = "Can't open this section during matchmaking"});
  }
  if (const auto go = DozuRizUtil::WayOf(message.dozuRizMessageType, message.dozuRizPayload)) go();
}

}  // namespace veloria
