#pragma once

#include <functional>
#include <map>
#include <set>

#include "server/chat/Messages.h"
#include "server/chat/ResidentListeners.h"
#include "server/core/Audience.h"

namespace veloria::server {

// The text chat: who listens to which channel, and who gets which message. A request that isn't allowed changes nothing
// and gets no answer, since clients know no chat errors; it leaves a line in the log.
class Chat : public Audience {
 public:
  Chat(net::Loop& loop, Core& core);

  // Sends a message in a player's name, to a channel or to another player.
  void Publish(const std::string& player, const net::ChannelMessage& message, std::chrono::minutes ago = {});
  void Publish(const std::string& player, const net::PrivateMessage& message);
  // Removes all that a player has written into channels, also from the screens of those who read it now.
  void EraseWords(const std::string& author);
  void Exclude(const std::string& player, const std::string& channel) { Unsubscribe(player, {{{channel}}}); }

  void SetResidentListeners(ResidentListeners listeners);

 private:
  void OnArrived(const std::string& player, net::RemoteConfigPacket& config) override;
  void OnRequest(const std::string& player, const net::Envelope& request) override;
  void OnGone(const std::string& player) override { Forget(player); }

  void Guard(const std::string& player, const std::function<void()>& work);
  void Handle(const std::string& player, const net::Envelope& request);
  void Subscribe(const std::string& player, const net::ChatSubscribeRequest& request);
  void Unsubscribe(const std::string& player, const net::ChatUnSubscribeRequest& request);
  void Count(const std::string& player, const net::CountSubscribersRequest& request);
  void RemovePrivate(const std::string& player, const net::RemovePrivateMessageRequest& request);

  // Sends a packet to everybody who listens to the channel, and to the sender even if they don't.
  template <net::PacketType Packet>
  void SendToAll(const std::string& sender, Action action, const Packet& packet);
  void SendWords(const std::string& sender, Action action, const net::ChannelMessage& message);
  void SendToBoth(Action action, const net::PrivateMessage& message);
  void Forget(const std::string& player);

  void AnswerLetters();

  Core& core_;
  Messages messages_;
  ResidentListeners residentListeners_;
  // The private messages of the last seconds, by receiver and author. They are then passed on to the residents, who
  // answer those that are for them.
  std::map<std::pair<std::string, std::string>, std::string> unread_;
  net::Timer answering_;
  net::Timer clearing_;
  net::Timer seconds_;
  std::map<std::string, std::set<std::string>> channels_;  // the players who listen to each chat channel
  std::map<std::string, std::set<std::string>> heard_;     // the chat channels to which each player listens
};

}  // namespace veloria::server
