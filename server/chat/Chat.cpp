/*
 * Takes chat requests from players, has the message store check and save them, and sends the
 * outcome to those who should see it. Requests run inside Guard, which turns a refusal into a line
 * in the log, and Handle picks the work by the request's action. Two maps hold who listens where,
 * one by channel and one by player; they mirror each other and must be changed together. Private
 * messages also take a second path: their texts gather for some seconds and then go to the
 * residents' listener. Timers drive this, the clearing of old messages and the residents' clock.
 */
#include "server/chat/Chat.h"

#include "base/Log.h"
#include "base/SeldomLog.h"
#include "server/core/Refusal.h"

namespace veloria::server {

namespace {

// The limits for chat channels: how many of them one player may listen to, how long a channel's name may be, and how
// many bytes of old messages an answer may hold.
constexpr std::size_t mostChannels = 50;
constexpr std::size_t longestName = 200;
constexpr std::size_t mostHistory = 1024 * 1024;

// Private messages gather for this long, counted from the first one, so that several quick
// messages reach a resident as one text.
constexpr auto timeToAnswer = std::chrono::seconds(6);
constexpr auto betweenClearings = std::chrono::seconds(1);

// Encodes the whole message to measure it, so that ids, times and properties count as well as the
// text.
std::size_t SizeOf(const net::ChannelMessage& message) { return net::Encode(message).size(); }

}  // namespace

// Only the clearing starts here. The clock of the residents waits for SetResidentListeners,
// because its callback calls onSecond without checking that there is one.
Chat::Chat(net::Loop& loop, Core& core)
    : core_(core),
      messages_(core),
      answering_(loop, [this] { AnswerLetters(); }),
      clearing_(loop, [this] { messages_.ClearSome(); }),
      seconds_(loop, [this] {
        // The residents' clock stands still while nobody is here.
        if (PeopleHere() > 0) residentListeners_.onSecond();
      }) {
  loop.Run([this] { clearing_.Every(betweenClearings); });
}

void Chat::SetResidentListeners(ResidentListeners listeners) {
  // The listeners must be in place before the timer starts, since the timer calls them.
  residentListeners_ = std::move(listeners);
  seconds_.Every(std::chrono::seconds(1));
}

void Chat::OnArrived(const std::string& player, net::RemoteConfigPacket&) {
  // Drops what the player listened to before, in case they come back without OnGone having run.
  // Their client has to subscribe again.
  Forget(player);
  // Answers that were kept while the player was away. Taking them also deletes them from the
  // waiting list, so they aren't sent again at the next arrival.
  for (const net::PrivateMessage& answer : messages_.TakeAnswers(player)) {
    Send(player, Action::SendPrivateMessage, answer);
  }
  if (residentListeners_.onGuest) core_.database.Reading([&] { residentListeners_.onGuest(player); });
}

void Chat::OnRequest(const std::string& player, const net::Envelope& request) {
  Guard(player, [&] { Handle(player, request); });
}

// The checks for requests from clients, such as the limit on words and the minimum age, are in
// Handle; a direct call of Publish passes only those of the message store.
void Chat::Publish(const std::string& player, const net::ChannelMessage& message, std::chrono::minutes ago) {
  Guard(player, [&] {
    // A message with a repeat key that is already stored is a repeated request. Its sender gets
    // the stored message once more, but nobody else does, and no second copy is saved.
    if (const auto known = messages_.Known(player, message)) return Send(player, Action::PublishMessage, *known);
    const net::ChannelMessage said = messages_.Add(player, message, ago);
    SendWords(player, Action::PublishMessage, said);
    if (residentListeners_.onWords) residentListeners_.onWords(said);
  });
}

void Chat::Publish(const std::string& player, const net::PrivateMessage& message) {
  Guard(player, [&] {
    if (const auto known = messages_.Known(player, message)) return Send(player, Action::SendPrivateMessage, *known);
    const net::PrivateMessage letter = messages_.Add(player, message);
    SendToBoth(Action::SendPrivateMessage, letter);
    // Must come after Add, since the waiting list refers to the stored message's id.
    if (!IsHere(*letter.receiverId)) messages_.KeepAnswer(letter);
    if (!residentListeners_.onLetter) return;
    // Checks for an empty map before the next line adds to it. Only the first message of a batch
    // starts the timer, so a steady flow of messages can't put off the answer.
    if (unread_.empty()) answering_.Once(timeToAnswer);
    // The receiver comes first in the key and the author second; AnswerLetters passes them on in
    // this order.
    std::string& text = unread_[{*letter.receiverId, *letter.senderId}];
    // The size is checked before the text is added, so the last message is kept whole and may
    // carry the text past the limit.
    if (text.size() < limits::heard) text += *letter.message + "\n";
  });
}

void Chat::EraseWords(const std::string& author) {
  // The messages are erased in the database first; the notices then go to the listeners of each
  // message's channel and to the author.
  for (const net::RemoveChannelMessageRequest& words : messages_.EraseWords(author)) {
    SendToAll(author, Action::RemoveChannelMessage, net::RemoveChannelMessageResponse{words});
  }
}

void Chat::AnswerLetters() {
  // Empties the map before any listener runs. If a resident answers at once through Publish, that
  // message starts a new batch with its own timer instead of changing the map during the loop.
  for (const auto& [people, text] : std::exchange(unread_, {})) {
    residentListeners_.onLetter(people.first, people.second, text);
  }
}

// Catches refusals only. Other exceptions, such as the one for an unknown action in Handle, go on
// to the caller.
void Chat::Guard(const std::string& player, const std::function<void()>& work) {
  try {
    work();
  } catch (const Refusal& refusal) {
    log::WriteSeldom(log::Level::Info, "Chat: " + player + " was refused: " + refusal.what());
  }
}

void Chat::Handle(const std::string& player, const net::Envelope& request) {
  const Action action = request.action;
  // Edits count against the limit like new messages; subscribing, removing and reading history
  // don't.
  const bool isWritten = action == Action::PublishMessage || action == Action::UpdateChannelMessage ||
                         action == Action::SendPrivateMessage || action == Action::UpdatePrivateMessage;
  if (isWritten && !core_.allowances.CountAction(limits::words, player, core_.Now())) {
    throw Refusal(403, "Too many words");
  }
  switch (action) {
    case Action::SubscribeTextChannel:
      return Subscribe(player, Read<net::ChatSubscribeRequest>(request));
    case Action::UnSubscribeTextChannel:
      return Unsubscribe(player, Read<net::ChatUnSubscribeRequest>(request));
    case Action::PublishMessage: {
      auto message = Read<net::ChannelMessage>(request);
      DropLink(message.properties);
      messages_.RequireAge(player, message.channelName);
      return Publish(player, message);
    }
    case Action::UpdateChannelMessage: {
      const auto change = Read<net::UpdateChannelMessageRequest>(request);
      messages_.RequireAge(player, change.channelName);
      return SendToAll(player, action, messages_.Edit(player, change));
    }
    case Action::RemoveChannelMessage: {
      const auto packet = Read<net::RemoveChannelMessageRequest>(request);
      messages_.Remove(player, packet);
      return SendToAll(player, action, net::RemoveChannelMessageResponse{packet});
    }
    case Action::SendPrivateMessage: {
      auto message = Read<net::PrivateMessage>(request);
      DropLink(message.properties);
      return Publish(player, message);
    }
    case Action::UpdatePrivateMessage:
      return SendToBoth(action, messages_.Edit(player, Read<net::UpdatePrivateMessageRequest>(request)));
    case Action::RemovePrivateMessage:
      return RemovePrivate(player, Read<net::RemovePrivateMessageRequest>(request));
    case Action::PrivateMessageReceivers:
      return Send(player, action, net::PrivateMessageReceiverResponse{messages_.Partners(player)});
    case Action::PrivateMessageHistory: {
      const auto packet = Read<net::PrivateMessageHistoryRequest>(request);
      return Send(player, action,
                  net::PrivateMessageHistoryResponse{
                      packet.receiverId, messages_.History(player, packet.receiverId.value_or(""), packet.count)});
    }
    case Action::CountChannelSubscribers:
      return Count(player, Read<net::CountSubscribersRequest>(request));
    default:
      throw Error("The chat doesn't know action " + std::to_string(static_cast<int>(action)));
  }
}

void Chat::Subscribe(const std::string& player, const net::ChatSubscribeRequest& request) {
  net::SubscribeResponse reply;
  reply.channelNamesSubscribed.emplace();
  reply.messagesFromHistory.emplace();
  std::set<std::string>& heard = heard_[player];
  std::set<std::string> wanted;
  std::size_t size = 0;
  for (const std::string& channel : request.channelNames.value_or(std::vector<std::string>())) {
    // Skips names that are too long or that came earlier in the same list, without refusing the
    // rest.
    if (channel.size() > longestName || !wanted.insert(channel).second) continue;
    // Refuses a list with more channels than a player can listen to, since each channel costs a query to the database.
    const bool isOneMore = heard.size() >= mostChannels && !heard.contains(channel);
    // A player who already hears 50 channels can ask for one of them again, but a new name is
    // refused.
    if (isOneMore || wanted.size() > mostChannels) throw Refusal(400, "Too many channels");
    // A channel that isn't open to the player is left out of the reply, so the client can tell
    // which ones it has joined.
    if (!messages_.IsOpenTo(player, channel)) continue;
    heard.insert(channel);
    channels_[channel].insert(player);
    reply.channelNamesSubscribed->push_back(channel);
    // The limit is checked between channels: at 1,000,000 bytes the next channel's history is
    // still added whole, and only the channels after it come without history. The player listens
    // to those all the same.
    if (size > mostHistory) continue;
    for (auto& message : messages_.History(channel, request.messagesFromHistory)) {
      // Translates before measuring, because the English text leaves the properties and the
      // message that is sent is smaller.
      Translate(core_, player, message);
      size += SizeOf(message);
      reply.messagesFromHistory->push_back(std::move(message));
    }
  }
  Send(player, Action::SubscribeTextChannel, reply);
}

void Chat::Unsubscribe(const std::string& player, const net::ChatUnSubscribeRequest& request) {
  const net::UnsubscribeResponse reply{request.channelNames.value_or(std::vector<std::string>())};
  for (const std::string& channel : *reply.channelNames) {
    const auto found = channels_.find(channel);
    // A channel without an entry has no listeners, so there is nothing to remove from the player's
    // own set either.
    if (found == channels_.end()) continue;
    found->second.erase(player);
    // Empty channels must not stay in the map, or Count would include them.
    if (found->second.empty()) channels_.erase(found);
    heard_[player].erase(channel);
  }
  Send(player, Action::UnSubscribeTextChannel, reply);
}

// Counts the listeners of a channel; without a name, those of all channels.
void Chat::Count(const std::string& player, const net::CountSubscribersRequest& request) {
  net::CountSubscribersResponse reply{.channelName = request.channelName};
  for (const auto& [channel, listeners] : channels_) {
    // An empty name means the same as no name. With 3 listeners in one channel and 2 in another,
    // the answer is then 2 channels and 5 subscribers; a player who hears both counts twice.
    if (!request.channelName.value_or("").empty() && channel != request.channelName) continue;
    ++reply.channelsCount;
    reply.subscribersCount += static_cast<std::int32_t>(listeners.size());
  }
  Send(player, Action::CountChannelSubscribers, reply);
}

void Chat::RemovePrivate(const std::string& player, const net::RemovePrivateMessageRequest& request) {
  // Refuses a request without a receiver, since no row matches a null, so the receiver's id can be
  // read below.
  messages_.Remove(player, request);
  // Each of two players finds their private conversation under the other one's id, so the two get different names for
  // it.
  const std::string other = *request.receiverId;
  Send(player, Action::RemovePrivateMessage, net::RemovePrivateMessageResponse{{other, request.messageId}});
  // A note to oneself has one conversation, and one notice is enough.
  if (other == player) return;
  Send(other, Action::RemovePrivateMessage, net::RemovePrivateMessageResponse{{player, request.messageId}});
}

template <net::PacketType Packet>
void Chat::SendToAll(const std::string& sender, Action action, const Packet& packet) {
  // Encodes the packet once for all listeners.
  const net::Bytes payload = net::Encode(packet);
  const auto channel = channels_.find(*packet.channelName);
  // Works on a copy, so that adding the sender doesn't make them a listener of the channel.
  std::set<std::string> listeners = channel == channels_.end() ? std::set<std::string>() : channel->second;
  listeners.insert(sender);
  for (const std::string& listener : listeners) Send(listener, action, payload);
}

// Sends a message to everybody who listens to its channel. If it is written in Persian and English, as those of
// residents are, each listener gets it in their own language.
void Chat::SendWords(const std::string& sender, Action action, const net::ChannelMessage& message) {
  if (!IsTranslated(message)) return SendToAll(sender, action, message);
  const auto channel = channels_.find(*message.channelName);
  if (channel == channels_.end()) return;
  for (const std::string& listener : channel->second) {
    // Each listener needs a fresh copy, because Translate replaces the text and takes the English
    // one out.
    net::ChannelMessage read = message;
    Translate(core_, listener, read);
    Send(listener, action, read);
  }
}

void Chat::SendToBoth(Action action, const net::PrivateMessage& message) {
  Send(*message.senderId, action, message);
  // A message to oneself is sent once, not twice.
  if (message.receiverId != message.senderId) Send(*message.receiverId, action, message);
}

void Chat::Forget(const std::string& player) {
  const auto heard = heard_.extract(player);
  if (!heard) return;
  for (const std::string& name : heard.mapped()) {
    const auto channel = channels_.find(name);
    // Needs no check for a missing channel: a name in a player's set always has an entry in
    // channels_, as Subscribe and Unsubscribe change both maps.
    channel->second.erase(player);
    if (channel->second.empty()) channels_.erase(channel);
  }
}

}  // namespace veloria::server
