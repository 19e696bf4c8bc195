/*
 * Sends the player's chat requests to the server and passes the server's messages on to the chat's
 * listeners. Each public request goes through `Request`, which checks it and sends it without
 * waiting for an answer. Answers and other players' messages arrive later in `OnPacketReceived`,
 * which picks the packet type by the action, decodes it and raises the matching event.
 * `subscribedChannels_` follows the server's answers, not the requests, so it changes only in
 * `OnSubscribed` and `OnUnsubscribed`.
 */
#include "net/realtime/chat/RevavIzodaroChat.h"

namespace veloria {

using chat::IChatCallbacks;

RevavIzodaroChat& RevavIzodaroChat::Get() {
  // The service is never destroyed, because components still use it while the program ends.
  static RevavIzodaroChat& service = *new RevavIzodaroChat;
  return service;
}

// Checks a request and sends it. Each objection pairs a condition that must not hold with the text
// for it; the first one that holds is logged and thrown as RevavIzodaroException, and nothing is
// sent. The result is that of `SendOp`, so it tells nothing about the server's answer.
template <typename Packet>
bool RevavIzodaroChat::Request(const char* operation, std::initializer_list<Objection> objections, Action action,
                               Packet packet) {
  constexpr const char* name = "RevavIzodaroChat";
  // Comes before the objections, so a caller that isn't connected hears of that first, for example
  // "You Must Connect Before Subscribe".
  Require(IsInitialized(), name, operation, std::string("You Must Connect Before ") + operation);
  for (const Objection& objection : objections) Require(!objection.holds, name, operation, objection.text);
  return Connection()->SendOp(action, packet);
}

namespace {

// Texts that several requests share. They reach the caller as the text of the exception.
constexpr const char* noChannels = "You Must Set channelNames";
constexpr const char* emptyChannel = "One Of channelNames Is NullOrEmpty";
constexpr const char* noChannel = "channelName Cant Be NullOrEmpty";
constexpr const char* noReceiver = "receiverId Cant Be NullOrEmpty";
constexpr const char* noMessage = "message Cant Be NullOrEmpty";

// Gives false for an empty list, so callers check separately that there are names at all.
bool HasEmpty(const std::vector<std::string>& names) {
  return std::any_of(names.begin(), names.end(), [](const std::string& name) { return name.empty(); });
}

}  // namespace

// The channels count as subscribed only when the server's answer reaches `OnSubscribed`.
// `messageFromHistory` is passed on unchecked, so zero is possible here, unlike in
// `GetClientPrivateMessageHistory`.
bool RevavIzodaroChat::Subscribe(const Names& channelNames, int messageFromHistory) {
  return Request("Subscribe", {{channelNames.empty(), noChannels}, {HasEmpty(channelNames), emptyChannel}},
                 Action::SubscribeTextChannel, net::ChatSubscribeRequest{channelNames, messageFromHistory});
}

// The channels stay in `subscribedChannels_` until the server confirms in `OnUnsubscribed`.
bool RevavIzodaroChat::Unsubscribe(const Names& channelNames) {
  return Request("Unsubscribe", {{channelNames.empty(), noChannels}, {HasEmpty(channelNames), emptyChannel}},
                 Action::UnSubscribeTextChannel, net::ChatUnSubscribeRequest{channelNames});
}

// Uses the same packet type in which messages arrive, but fills in only what the sender decides.
// The message's id, its sender and its times keep their defaults.
bool RevavIzodaroChat::PublishMessage(const std::string& channelName, const std::string& message, int ttlInMinutes,
                                      const Properties& properties) {
  return Request("PublishMessage", {{channelName.empty(), noChannel}, {message.empty(), "Message Cant Be NullOrEmpty"}},
                 Action::PublishMessage,
                 net::ChannelMessage{
                     .channelName = channelName, .message = message, .properties = properties, .ttl = ttlInMinutes});
}

// Works like `PublishMessage`, with the target in the packet's `receiverId` instead of a channel.
bool RevavIzodaroChat::SendPrivateMessage(const std::string& targetId, const std::string& message, int ttlInMinutes,
                                          const Properties& properties) {
  return Request(
      "SendPrivateMessage", {{targetId.empty(), "targetId Cant Be NullOrEmpty"}, {message.empty(), noMessage}},
      Action::SendPrivateMessage,
      net::PrivateMessage{.receiverId = targetId, .message = message, .properties = properties, .ttl = ttlInMinutes});
}

bool RevavIzodaroChat::UpdateChannelMessage(const std::string& channelName, const std::string& messageId,
                                            const std::string& message, const Properties& properties) {
  // The packet is filled by position, and its id comes before the channel, the reverse of this
  // function's parameters. As both are strings, the compiler wouldn't notice if they were swapped.
  return Request("UpdateChannelMessage", {{channelName.empty(), noChannel}, {messageId.empty(), noMessage}},
                 Action::UpdateChannelMessage,
                 net::UpdateChannelMessageRequest{messageId, channelName, message, properties});
}

bool RevavIzodaroChat::UpdatePrivateMessage(const std::string& receiverId, const std::string& messageId,
                                            const std::string& message, const Properties& properties) {
  // Here the receiver comes first and the id second, unlike in the packet for channel messages.
  return Request("UpdatePrivateMessage", {{receiverId.empty(), noReceiver}, {messageId.empty(), noMessage}},
                 Action::UpdatePrivateMessage,
                 net::UpdatePrivateMessageRequest{receiverId, messageId, message, properties});
}

bool RevavIzodaroChat::RemoveChannelMessage(const std::string& channelName, const std::string& messageId) {
  // Both fields are strings filled by position, so their order must match that of the packet.
  return Request("RemoveChannelMessage", {{channelName.empty(), noChannel}, {messageId.empty(), noMessage}},
                 Action::RemoveChannelMessage, net::RemoveChannelMessageRequest{channelName, messageId});
}

bool RevavIzodaroChat::RemovePrivateMessage(const std::string& receiverId, const std::string& messageId) {
  return Request("RemovePrivateMessage", {{receiverId.empty(), noReceiver}, {messageId.empty(), noMessage}},
                 Action::RemovePrivateMessage, net::RemovePrivateMessageRequest{receiverId, messageId});
}

// Has no arguments to object to, so only the connection is checked. The list arrives through
// `OnPrivateMessageReceiversReceived`.
bool RevavIzodaroChat::GetPrivateMessageReceivers() {
  return Request("GetPrivateMessageReceivers", {}, Action::PrivateMessageReceivers,
                 net::PrivateMessageReceiverRequest());
}

// Asks for the earlier messages exchanged with one player. A count of zero or less throws; the
// answer goes through `OnHistory`.
bool RevavIzodaroChat::GetClientPrivateMessageHistory(const std::string& clientId, int messageFromHistory) {
  return Request("GetClientPrivateMessageHistory",
                 {{clientId.empty(), "clientId Cant Be NullOrEmpty"},
                  {messageFromHistory <= 0, "Invalid messageFromHistory Value"}},
                 Action::PrivateMessageHistory, net::PrivateMessageHistoryRequest{clientId, messageFromHistory});
}

// The name isn't checked, so an empty one is sent, too.
bool RevavIzodaroChat::CountSubscribers(const std::string& channelName) {
  return Request("CountSubscribers", {}, Action::CountChannelSubscribers, net::CountSubscribersRequest{channelName});
}

void RevavIzodaroChat::OnPacketReceived(const net::Envelope& envelope) {
  // Decodes the chat message in a packet, and passes it to the chat's listeners.
  const auto tell = [&]<typename Message>(auto packet, void (IChatCallbacks::*event)(const Message&)) {
    // `packet` serves only for its type, which tells `With` what to decode, while `Message` is
    // deduced from the event's parameter. If the message's time can't be read, its constructor
    // throws before any listener is called.
    With<decltype(packet)>(envelope, [&](const auto& received) { callbacks.Raise(event, Message(received)); });
  };
  // Answers carry the same action as the requests that they belong to. A payload that can't be
  // decoded is logged by `With` and raises no event.
  switch (envelope.action) {
    case Action::ConnectWithRemoteConfig:
      return callbacks.Raise(&chat::IConnectionCallbacks::OnConnected);
    case Action::SubscribeTextChannel:
      return With<net::SubscribeResponse>(envelope, [this](const auto& packet) { OnSubscribed(packet); });
    case Action::UnSubscribeTextChannel:
      return With<net::UnsubscribeResponse>(envelope, [this](const auto& packet) { OnUnsubscribed(packet); });
    case Action::PublishMessage:
      return tell(net::ChannelMessage(), &IChatCallbacks::OnChannelMessageReceived);
    case Action::UpdateChannelMessage:
      return tell(net::ChannelMessage(), &IChatCallbacks::OnChannelMessageUpdated);
    case Action::SendPrivateMessage:
      return tell(net::PrivateMessage(), &IChatCallbacks::OnPrivateMessageReceived);
    case Action::UpdatePrivateMessage:
      return tell(net::PrivateMessage(), &IChatCallbacks::OnPrivateMessageUpdated);
    case Action::RemoveChannelMessage:
      return With<net::RemoveChannelMessageResponse>(envelope, [this](const auto& packet) {
        // Missing texts become empty, so listeners get a call even if the packet leaves out the
        // channel or the id.
        callbacks.Raise(&IChatCallbacks::OnChannelMessageRemoved, packet.channelName.value_or(""),
                        packet.messageId.value_or(""));
      });
    case Action::RemovePrivateMessage:
      return With<net::RemovePrivateMessageResponse>(envelope, [this](const auto& packet) {
        callbacks.Raise(&IChatCallbacks::OnPrivateMessageRemoved, packet.receiverId.value_or(""),
                        packet.messageId.value_or(""));
      });
    case Action::PrivateMessageReceivers:
      return With<net::PrivateMessageReceiverResponse>(envelope, [this](const auto& packet) {
        callbacks.Raise(&IChatCallbacks::OnPrivateMessageReceiversReceived, packet.receiversClientId.value_or(Names()));
      });
    case Action::PrivateMessageHistory:
      return With<net::PrivateMessageHistoryResponse>(envelope, [this](const auto& packet) { OnHistory(packet); });
    case Action::CountChannelSubscribers:
      return With<net::CountSubscribersResponse>(envelope, [this](const auto& packet) {
        callbacks.Raise(&IChatCallbacks::OnCountChannelSubscribersReceived, packet.channelName.value_or(""),
                        packet.channelsCount, packet.subscribersCount);
      });
    default:
      // Unlike a packet that can't be decoded, an unknown action isn't just logged here but thrown
      // to the caller.
      throw Error("The chat knows no action " + std::to_string(static_cast<int>(envelope.action)));
  }
}

// When the player has subscribed to channels, the server sends the earlier messages of all of them in one list.
// Messages of other channels are dropped.
void RevavIzodaroChat::OnSubscribed(const net::SubscribeResponse& packet) {
  // Checked before anything changes, so an incomplete answer leaves `subscribedChannels_` as it
  // was.
  if (!packet.channelNamesSubscribed || !packet.messagesFromHistory) throw Error("A subscription without its lists");
  std::vector<chat::SubscribeChannelResult> results;
  for (const std::string& channel : *packet.channelNamesSubscribed) {
    // After a lost connection the player subscribes again, so a channel may already be listed. The
    // check keeps it from being entered twice.
    const bool isListed =
        std::find(subscribedChannels_.begin(), subscribedChannels_.end(), channel) != subscribedChannels_.end();
    if (!isListed) subscribedChannels_.push_back(channel);
    // Every channel gets an entry, so listeners also learn of channels without earlier messages.
    results.push_back({channel, {}});
  }
  for (const net::ChannelMessage& received : *packet.messagesFromHistory) {
    chat::ChannelMessage message(received);
    // Sorts the common list by channel and keeps its order within each one. With the channels "a"
    // and "b" and messages for b, a, b and c, "a" gets one message, "b" gets two, and the one for
    // "c" finds no entry.
    const auto result = std::find_if(results.begin(), results.end(),
                                     [&](const auto& entry) { return entry.channelName == message.channelName; });
    if (result != results.end()) result->channelMessages.push_back(std::move(message));
  }
  callbacks.Raise(&IChatCallbacks::OnSubscribeReceived, results);
}

void RevavIzodaroChat::OnUnsubscribed(const net::UnsubscribeResponse& packet) {
  const Names names = packet.channelNames.value_or(Names());
  // Names that aren't listed change nothing here, but listeners are still told all names from the
  // packet.
  for (const std::string& name : names) std::erase(subscribedChannels_, name);
  callbacks.Raise(&IChatCallbacks::OnUnsubscribeReceived, names);
}

void RevavIzodaroChat::OnHistory(const net::PrivateMessageHistoryResponse& packet) {
  std::vector<chat::PrivateMessage> messages;
  // A missing list counts as an empty history, and the event is raised all the same, so a listener
  // that waits for the answer gets one.
  if (packet.messages) {
    for (const net::PrivateMessage& message : *packet.messages) messages.emplace_back(message);
  }
  callbacks.Raise(&IChatCallbacks::OnPrivateMessageHistoryReceived, packet.receiverId.value_or(""), messages);
}

void RevavIzodaroChat::OnPlayerStateChanged(PlayerState state, const std::optional<net::RoomCacheResponsePacket>&,
                                            const std::optional<net::VoiceChannelCacheResponsePacket>&) {
  // The connection is marked as ready before the listeners hear of the new state. The seats in a
  // room or voice channel are ignored, as the chat uses neither.
  if (state == PlayerState::Connected) Connection()->SetIsReady(true);
  callbacks.Raise(&chat::IConnectionCallbacks::OnLocalChatClientStateChanged, state);
}

}  // namespace veloria
