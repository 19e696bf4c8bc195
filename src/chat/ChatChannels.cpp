#include "base/Log.h"
#include "chat/AdminCommands.h"
#include "chat/Chat.h"
#include "chat/ChatManager.h"
#include "player/OwnId.h"
#include "player/economy/Balances.h"
#include "services/arrival/Arrival.h"

// This file has the functions of ChatManager that subscribe to chat channels and handle the events of the chat server.

namespace veloria {

namespace {

constexpr const char* globalChannel = "Global";
constexpr int shortHistory = 50;

bool wasLinkLost = false;  // whether the connection to the chat server was lost and isn't back yet

}  // namespace

LevelChatTier ChatManager::TierOfPlayer() const { return configs.GetChatTierByLevel(Balances::Level()); }

std::vector<std::string> ChatManager::ChannelNames() const {
  std::vector<std::string> names;
  for (const Ref<Chat>& chat : chats) {
    const bool hasChannel = chat && (chat->chatType == ChatType::global || chat->chatType == ChatType::clan);
    if (hasChannel && !chat->channelName.empty()) names.push_back(chat->channelName);
  }
  // Subscribes to the channel for the player's level only when the public chat has been created. Before that its
  // messages couldn't be shown, and the server sends each of them only once.
  if (!globalChat) return names;
  if (configs.IsModerator(OwnId())) {
    for (const LevelChatTier& tier : configs.levelChatTiers) names.push_back(tier.serverID);
  } else if (const LevelChatTier tier = TierOfPlayer(); tier.isEnable) {
    names.push_back(tier.serverID);
  }
  return names;
}

void ChatManager::SubscribeAllChannels(bool isNewLink) {
  RevavIzodaroChat& service = RevavIzodaroChat::Get();
  std::vector<std::string> names = ChannelNames();
  // Leaves out the chat channels to which the player has already subscribed. After a new connection to the chat server
  // all subscriptions have to be made again.
  if (!isNewLink) {
    std::erase_if(names, [&](const std::string& name) {
      return std::ranges::find(service.SubscribedChannels(), name) != service.SubscribedChannels().end();
    });
  }
  if (names.empty()) return;
  // If the connection broke while the server was sending the chat's history, it is probably too slow for that much. So
  // fewer old messages are requested the next time.
  if (std::exchange(isHistoryDue_, true) && isNewLink) historyCount_ = shortHistory;
  service.Subscribe(names, historyCount_);
}

ChatManager::Place ChatManager::PlaceOf(const std::string& channelName) const {
  const bool isTier = configs.IsChatTierChannel(channelName);
  const std::string& wanted = isTier ? globalChannel : channelName;
  for (const Ref<Chat>& chat : chats) {
    if (!chat || chat->chatType == ChatType::zoruZada || chat->channelName != wanted) continue;
    return {chat.Get(), isTier ? GlobalChatType::Level : GlobalChatType::Public};
  }
  return {};
}

// --- What the service tells ---

void ChatManager::OnConnected() {
  SubscribeAllChannels(true);
  // Moderators may have changed the pinned notices and the chat's rules while the connection was lost, so both are
  // loaded again. If the chat is closed, this happens when the player opens it.
  if (!std::exchange(wasLinkLost, false) || !IsGlobalChatOpen()) return;
  RefreshConfigs();
  GetPins();
}

void ChatManager::OnConnectFail(std::int32_t errorCode, const std::string& message) {
  log::Warning("Chat OnConnectFail: " + message);
  HideChats();
  if (errorCode != net::RevavIzodaroErrorCodes::InvalidAppToken) return;
  // Signs in anew, since the chat service has refused the account. The sign-in tells the player whether the account is
  // closed or in use on another device.
  Arrival::Invalidate();
  Arrival::Complete();
}

void ChatManager::OnDisconnected() {
  wasLinkLost = true;
  HideChats();
}

void ChatManager::OnSubscribeReceived(const std::vector<chat::SubscribeChannelResult>& channels) {
  isHistoryDue_ = false;
  for (const chat::SubscribeChannelResult& channel : channels) {
    const Place place = PlaceOf(channel.channelName);
    if (!place.chat) continue;
    if (channel.channelName == globalChannel) SetHidden(AdminCommands::IsHidden(*place.chat, channel.channelMessages));
    std::vector<MessageData> messages;
    for (const chat::ChannelMessage& message : channel.channelMessages) {
      MessageData data(message);
      // Leaves moderators' commands out of the history, since old ones have no effect any more.
      if (AdminCommands::IsShown(*place.chat, data, message.properties)) messages.push_back(std::move(data));
    }
    place.chat->ReceiveHistory(place.tab, std::move(messages));
  }
}

void ChatManager::OnUnsubscribeReceived(const std::vector<std::string>&) {}

void ChatManager::OnChannelMessageReceived(const chat::ChannelMessage& message) {
  const Place place = PlaceOf(message.channelName);
  if (place.chat) Receive(place, MessageData(message), message.properties);
}

void ChatManager::OnPrivateMessageReceived(const chat::PrivateMessage& message) {
  MessageData data(message);
  // Creates the public chat if the player hasn't opened it yet. Otherwise a private message would be lost, since the
  // server sends it only once.
  if (data.property.channelName == globalChannel) BuildGlobalChat();
  for (const Ref<Chat>& chat : chats) {
    if (!chat || chat->channelName.empty() || chat->channelName != data.property.channelName) continue;
    return Receive({chat.Get(), GlobalChatType::Private}, std::move(data), message.properties);
  }
}

void ChatManager::Receive(const Place& place, MessageData message, const chat::Properties& properties) {
  log::Guard("ApplyAdminReceiveCommands, Err",
             [&] { AdminCommands::Apply(*place.chat, place.tab, message, properties); });
  if (AdminCommands::IsShown(*place.chat, message, properties)) place.chat->ReceiveMsg(place.tab, std::move(message));
}

void ChatManager::OnChannelMessageRemoved(const std::string& channelName, const std::string& messageId) {
  const Place place = PlaceOf(channelName);
  if (place.chat) place.chat->OnMessageRemoved(place.tab, messageId);
}

void ChatManager::OnPrivateMessageRemoved(const std::string&, const std::string& messageId) {
  for (const Ref<Chat>& chat : chats) {
    if (chat) chat->OnMessageRemoved(GlobalChatType::Private, messageId);
  }
}

}  // namespace veloria
