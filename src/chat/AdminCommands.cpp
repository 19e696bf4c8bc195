#include "chat/AdminCommands.h"

#include <sstream>

#include "base/Folded.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "chat/Chat.h"
#include "chat/ChatManager.h"
#include "chat/ChatObstacle.h"
#include "chat/Outbox.h"
#include "chat/pins/LiveGames.h"
#include "chat/pins/PinHelper.h"
#include "chat/pins/PinMaker.h"
#include "engine/World.h"
#include "engine/ui/Language.h"
#include "games/online/voice/VoiceManager.h"
#include "services/backend/Social.h"
#include "ui/doors/TableDoor.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

namespace {

// The words of a command that a moderator has typed into the chat. The first one is converted to small letters, so that
// "Ban" works like "ban".
struct CommandWords {
  std::string first;
  std::string second;
  std::string third;

  explicit CommandWords(const std::string& text) {
    std::istringstream(text) >> first >> second >> third;
    for (char& letter : first) {
      if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter - 'A' + 'a');
    }
  }
  // Whether the command punishes a player. It is meant for the author of the chat message that the moderator answers.
  bool IsSanction() const {
    const auto sanctions = {"onlineban", "ban", "mute", "disable", "fullmute"};
    return std::ranges::find(sanctions, first) != sanctions.end();
  }
  // Reads the first number in the command's second word, such as the minutes in "mute 30"; -1 when there is none.
  int Number() const {
    const std::string word = Folded(second);
    const std::size_t begin = std::min(word.find_first_of("0123456789"), word.size());
    return IntegerOrNone(word.substr(begin, word.find_first_not_of("0123456789", begin) - begin));
  }
  bool IsInDays() const { return second.find('d') != second.npos; }
};

// Sends a moderator's pinned notice, which stays above the chat, to the server. Then publishes it in the chat, too.
void SendPin(const PinData& pin, ChatDraft draft, const AdminCommands::Ordered& onDone) {
  draft.pinPayload = pin.Write();
  Social::DoPinAction(
      pin.type == PinType::Vote ? "vote" : "pin", static_cast<int>(pin.type), pin.Payload(),
      pin.content.GetOr("message", std::string()), [draft, onDone](const Post::Respond&) { onDone(draft); },
      [](const Post::Respond&) { TellOfBadLink(); });
}

bool IsOrderToAll(const std::string& text) {
  const auto orders = {"close chat", "open chat", "hide chat", "show chat", "fullmute", "unpin"};
  return std::ranges::find(orders, text) != orders.end();
}

void LeaveForBan(bool isWholeGame) {
  Tell({.fa = "اکانت شما به دلیل تخلف مسدود شد", .en = "Your account is banned"});
  if (TableDoor::instance) TableDoor::instance->StopWaiting(true);
  ChatManager::instance->CloseAndDisconnect();
  if (!isWholeGame) return;
  ChatManager::instance->StartRoutine([]() -> Routine {
    co_await Seconds(2);
    World::Get().LoadScene("PreStart");
  });
}

// Applies a punishment to the player of this device, such as a ban that a moderator has just ordered.
void Suffer(const CommandWords& order) {
  ChatManager& manager = *ChatManager::instance;
  if (order.first == "onlineban" || order.first == "ban") {
    LeaveForBan(order.first == "ban");
  } else if (order.first == "mute" && !order.IsInDays()) {
    manager.LimitSendMessageCounter(order.Number());
  } else if (order.first == "mute" || order.first == "fullmute") {
    manager.BanPlayerFromChat(Present(closedForViolation));
    if (order.first == "fullmute") VoiceManager::SetVoiceBan(true);
    manager.AskRights();  // asks the server how long the player is banned from the chat
  } else if (order.first == "disable") {
    manager.Disable();
    manager.SayWhyClosed();
  }
}

}  // namespace

void AdminCommands::SendCommand(Chat& chat, ChatDraft draft, Ordered onDone) {
  const std::string text = draft.text;
  if (text.empty() || chat.chatType != ChatType::global || !chat.IsChatAdmin()) return onDone(draft);
  const auto publish = [draft, onDone](const Post::Respond&) { onDone(draft); };
  if (text == "close chat" || text == "open chat") {
    return Social::CheckChatClosed(text == "close chat", chat.globalChatType, publish);
  }
  const CommandWords words(text);
  const std::string target = chat.input->reply ? chat.input->reply->senderId : "";
  const auto ban = [=](const char* reason, int days) { Social::BanAccount(target, reason, days, publish); };
  log::Guard("Command \"" + text + "\"", [&] {
    if (words.first == "unpin") {
      const int type = static_cast<int>(chat.pinHelper->GetLastPinType());
      ChatDraft order = draft;
      order.unpinType = std::to_string(type);
      return Social::DoPinAction("unpin", type, "", "", [order, onDone](const Post::Respond&) { onDone(order); });
    }
    if (words.first == "pin") {
      const auto send = [draft, onDone](const PinData& pin) { SendPin(pin, draft, onDone); };
      return PinMaker::Make(words.second, words.third, chat.input->reply, send);
    }
    if (!words.IsSanction()) return onDone(draft);
    if (target.empty()) {
      return Tell({.fa = "اول به پیام او پاسخ دهید", .en = "Answer one of their messages first"});
    }
    if (words.first == "ban") {
      // Asks the moderator to confirm a permanent ban, since an ordinary sentence may begin with "Ban", too.
      const std::string& name = chat.input->reply->property.clientName;
      return PopupManager::Ask(
          {.fa = name + " برای همیشه مسدود شود؟", .en = "Ban " + name + " for good?"}, [=] { ban("ban", 36500); },
          PopupManager::type::Danger);
    }
    if (words.Number() < 0) {
      return Tell({.fa = "«" + words.first + "» دستور است و عدد می‌خواهد",
                   .en = "\"" + words.first + "\" is an order and needs a number"});
    }
    if (words.first == "mute" && words.IsInDays()) return ban("mute_chat", words.Number());
    if (words.first == "disable") return ban("disable_chat", words.Number());
    if (words.first == "fullmute") return ban("mute_full", words.Number());
    if (words.first == "onlineban") return ban("online_ban", words.Number());
    // A "mute" for some minutes needs no request to the server: the punished player's own game carries it out.
    onDone(draft);
  });
}

void AdminCommands::PinLiveGame(const RealTimeRoomInfo& room) {
  const std::optional<PinData> pin = LiveGames::MakePin(room);
  if (!pin) return TellOfBadLink();
  SendPin(*pin, {.text = "pin live"}, [](const ChatDraft& draft) {
    // Publishes the pinned notice in the public chat, if that is open. Players who open the chat later get the notice
    // from the server.
    const Ref<Chat>& chat = ChatManager::instance->globalChat;
    std::optional<ChatRoute> route = chat ? chat->input->RouteOf(draft) : std::nullopt;
    if (!route) return;
    route->channels = {chat->channelName};
    route->receiver.clear();
    Outbox::instance->Send(*route, draft.text);
  });
}

void AdminCommands::Apply(Chat& chat, GlobalChatType tab, const MessageData& message,
                          const chat::Properties& properties) {
  ChatManager& manager = *ChatManager::instance;
  if (chat.chatType != ChatType::global || !manager.configs.IsModerator(message.senderId)) return;
  const std::string& text = message.message;
  const auto property = [&](const char* key) {
    const auto found = properties.find(key);
    return found == properties.end() ? std::string() : found->second;
  };
  if (chat.pinHelper && text == "unpin") {
    chat.pinHelper->UnpinMessage(static_cast<PinType>(std::atoi(property("unpin_type").c_str())));
  }
  if (const std::string pin = property("pin_payload"); chat.pinHelper && !pin.empty()) {
    chat.pinHelper->SetPinData(PinData::Read(pin));
  }
  if (chat.IsChatAdmin()) return;
  if (text == "close chat" || text == "open chat") {
    const bool isLevel = tab == GlobalChatType::Level;
    manager.configs.SetClosed(isLevel ? ChatConfigType::Tiers : ChatConfigType::Public, text == "close chat");
  }
  if (text == "hide chat" || text == "show chat") manager.SetHidden(text == "hide chat");
  if (message.property.isReply && Chat::IsPlayer(message.property.r_clientId)) Suffer(CommandWords(text));
}

bool AdminCommands::IsHidden(const Chat& chat, const std::vector<chat::ChannelMessage>& history) {
  const auto isOrder = [](const chat::ChannelMessage& message) {
    return (message.message == "hide chat" || message.message == "show chat") &&
           ChatManager::instance->configs.IsModerator(message.senderId);
  };
  const auto last = std::find_if(history.rbegin(), history.rend(), isOrder);
  return !chat.IsChatAdmin() && last != history.rend() && last->message == "hide chat";
}

bool AdminCommands::IsShown(const Chat& chat, const MessageData& message, const chat::Properties& properties) {
  if (chat.chatType != ChatType::global || chat.IsChatAdmin()) return true;
  if (!ChatManager::instance->configs.IsModerator(message.senderId)) return true;
  const auto pin = properties.find("pin_payload");
  const bool hasPin = pin != properties.end() && !pin->second.empty();
  const bool isSanction = message.property.isReply && CommandWords(message.message).IsSanction();
  return !hasPin && !isSanction && !IsOrderToAll(message.message);
}

}  // namespace veloria
