#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "base/Clock.h"
#include "net/packets/InRoom.h"
#include "server/Audience.h"
#include "server/rooms/House.h"
#include "server/rooms/Passwords.h"
#include "server/rooms/Rules.h"

namespace veloria::server {

// What the client is told when the server says no.
struct RoomRefusal : Error, net::RevavIzodaroErrorCodes {
  RoomRefusal(Code code, const std::string& text) : Error(text), code(code) {}
  const Code code;
};

// One room: its seats, settings and properties, and the rules of its game. Members hear of every change, whoever made
// it. Players are named by id; the room itself acts under its own id.
class Room {
 public:
  using Action = Audience::Action;

  // Throws RoomRefusal when there is no such class of rooms.
  Room(Audience& audience, const House& house, std::string id, std::string type, net::RoomOption option);

  ~Room();

  const std::string& Id() const { return id_; }
  const Properties& GetProperties() const { return properties_; }
  int PlayerCount() const { return static_cast<int>(seats_.size()) + rules_->Residents(); }
  std::vector<std::string> Seated() const;
  bool HasSeat(const std::string& player) const { return seats_.contains(player); }
  // For whom it waits, as he has paid for it; empty for nobody.
  std::string Owner() const { return rules_->Owner(); }
  bool IsOwnedBy(const std::string& player) const { return Owner() == player; }
  // Whether its game is over, and the player may still come for the result when he was away.
  bool HasResultFor(const std::string& player) const { return rules_->HoldsSeat(player); }
  // Whether searches for rooms of this class with these properties find it. Unless they are required, it may lack some.
  bool IsFoundBy(const std::string& type, const net::TextMap& properties, bool isRequired) const;
  // Whether its game waits for one more player.
  bool HasPlace() const { return rules_->HasPlace(); }
  // Whether it waits for this player, whom somebody here has invited.
  bool KeepsPlaceFor(const std::string& player) const { return !IsClosed() && rules_->KeepsPlaceFor(player); }
  // Whether nobody who looks for a seat can have one any more.
  bool IsFull() const { return IsClosed() || rules_->IsFull(); }
  bool TakesSpectators() const { return rules_->TakesSpectators(); }
  // Whether this player, whom somebody here has called, may still come to play or talk.
  bool Awaits(const std::string& player) const;
  // Whether anybody may come in or watch.
  bool IsPublic() const { return isVisible_ && password_.empty(); }
  // As it appears in this player's lists.
  net::RoomInfo Summary(const std::string& player) const;
  net::RoomSnapshot Snapshot() const;

  // --- Coming and going ---
  // Seats the first player and tells him of the new room.
  void Open(const std::string& creator);
  // Lets people who live here play, without anybody who made the room.
  void Settle(std::vector<models::RoomOnlinePlayer> people, const std::shared_ptr<const residents::Phrases>& phrases);
  // Lets a player in and tells all. Whoever still has a seat always gets in; throws RoomRefusal to the others when the
  // rules say no, or else when the room is closed, full or wants another password.
  void Join(const std::string& player, const std::string& password);
  // A member has invited a friend, or, without a name, whoever reads the chat; or the friend has answered.
  void Await(const std::string& host, const std::string& friendId, bool isAwaited);
  // A member calls a resident, who plays nowhere else with people. False when she can't come.
  bool CallOver(const std::string& host, const models::RoomOnlinePlayer& resident);
  // Whether she has come, or is on her way, and still plays with somebody here.
  bool HasCalled(const std::string& resident) const { return rules_->HasCalled(resident); }
  void Forget(const std::string& player);  // whose account is gone
  // Gives the seat up, or only leaves it for a while. A player who already went to another room must not hear of it,
  // since the word names no room and would throw him out there.
  void Leave(const std::string& player, bool becomesInactive, bool isTold = true);
  // The link of a player is lost.
  void Drop(const std::string& player);
  // It is back. He gets the room as it is at this moment, and hears after it of all that follows, also from his coming.
  // Nothing when he has no seat any more.
  std::optional<net::RoomSnapshot> Return(const std::string& player);

  // --- Properties, written by a member or by the rules (under the room's id) ---
  // What the rules wrote belongs to them: RoomRefusal for a member who tries to change it.
  void SetProperties(const std::string& author, const Properties& changes, bool notifies = true);
  void RemoveProperties(const std::string& author, const std::vector<std::string>& keys, bool notifies = true);
  // From now on only the rules write properties of the room.
  void CloseProperties() { areAllRuled_ = true; }
  void SetPlayerProperties(const std::string& author, const std::string& player, const Properties& changes,
                           bool notifies = true);
  void RemovePlayerProperties(const std::string& player, const std::vector<std::string>& keys, bool notifies = true);

  // Brings the voice channels in line with the rules. That happens by itself whenever these write records.
  void TellVoices();

  // --- What members send ---
  // The rules alone change the settings; where there are none, the master does. A change that changes nothing is
  // dropped.
  void ChangeSetting(const std::string& player, const net::RoomDataRequestPacket& request);
  void Call(const std::string& player, const net::RpcRequestPacket& request);
  void SendData(const std::string& player, const net::RoomSendDataRequestPacket& request, net::SendType sendType);

  // Lets time pass: for the rules, for absent players and for the room. False when the room is over.
  bool Tick();
  bool HasResidents() const { return rules_->Residents() > 0; }
  bool OwesResult() const { return rules_->OwesResult(); }
  // The memory that its properties take, in bytes.
  std::size_t Size() const;
  // Since when nobody plays here; nothing while somebody does.
  std::optional<Clock::time_point> DesertedSince() const;
  // Whether that is so long ago that it only waits for somebody who has paid for it, or has yet to hear how his game
  // ended.
  bool IsGivenUp() const;

 private:
  struct Seat {
    net::PlayerInfo info;
    std::optional<Clock::time_point> absentSince;
    bool hasLeft = false;  // absent by his own wish, so that a new link alone doesn't bring him back
  };

  Seat& Take(const std::string& player);
  // Friends who have just played with a newcomer need no password, and a place waits for those who still look at the
  // result.
  void AwaitCompanions(const std::string& player);
  // The master's place goes to whoever is here the longest.
  void ReplaceMaster();
  void TellState(const std::string& player, const Seat& seat);
  void TellSetting(net::RoomDataResponsePacket event, const std::string& author);
  net::PlayerInfo InfoOf(const Seat& seat) const;
  void Fill(auto& packet) const;  // with what summaries and snapshots share

  // Sends to the members who are here, but for one.
  template <net::PacketType Packet>
  void Tell(Action action, const Packet& packet, const std::string& except = {}) {
    Tell(action, net::Encode(packet), [&](const std::string& player) { return player != except; });
  }
  void Tell(Action action, const net::Bytes& payload, const std::function<bool(const std::string& player)>& isMeant,
            net::SendType sendType = net::SendType::Reliable);

  // Whether it takes nobody, whatever its game says.
  bool IsClosed() const { return !isOpen_ || (option_.maxPlayer > 0 && PlayerCount() >= option_.maxPlayer); }
  // Whether what a player has said opens the room to him.
  bool Admits(const std::string& player, const std::string& password);
  void RequireOwn(const std::string& author, const std::string& property) const;
  static void Merge(Properties& properties, const Properties& changes, bool byRules = false);
  // What a game's rules throw is logged and harms nobody.
  void Play(const std::function<void(Rules&)>& step);

  Audience& audience_;
  const House& house_;
  const std::string id_;
  const std::string type_;
  net::RoomOption option_;
  std::string password_;
  WrongPasswords wrongPasswords_;
  std::set<std::string> known_;  // who has had a seat, or was invited by a member: they need no password
  std::string master_;
  bool isOpen_ = true;
  bool isVisible_ = true;
  int lastJoinOrder_ = 0;
  std::map<std::string, Seat> seats_;
  Properties properties_;
  std::set<std::string> ruledProperties_;
  bool areAllRuled_ = false;
  Properties shownRecords_;  // what lists show in place of those that aren't for everybody
  Clock::time_point desertedSince_ = Clock::now();
  std::unique_ptr<Rules> rules_;
  std::map<std::string, VoiceRights> voices_;  // as they were told
};

}  // namespace veloria::server
