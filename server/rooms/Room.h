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

// Thrown when the server refuses a client's request; the client gets this code and message.
struct RoomRefusal : Error, net::RevavIzodaroErrorCodes {
  RoomRefusal(Code code, const std::string& text) : Error(text), code(code) {}
  const Code code;
};

// One room: its seats, settings and properties, and the rules of its game. Members are told of every change, whoever
// has made it. Players are named by their id; the room itself acts under its own id.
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
  // The player who has paid for the room, so that it waits for them; empty when there is none.
  std::string Owner() const { return rules_->Owner(); }
  bool IsOwnedBy(const std::string& player) const { return Owner() == player; }
  // Whether the game is over, and this player, who was away, may still come for the result.
  bool HasResultFor(const std::string& player) const { return rules_->HoldsSeat(player); }
  // Whether searches for rooms of this class with these properties find the room. Unless the properties are required,
  // some may be missing.
  bool IsFoundBy(const std::string& type, const net::TextMap& properties, bool isRequired) const;
  // Whether the game waits for one more player.
  bool HasPlace() const { return rules_->HasPlace(); }
  // Whether the game waits for this player, whom somebody in the room has invited.
  bool KeepsPlaceFor(const std::string& player) const { return !IsClosed() && rules_->KeepsPlaceFor(player); }
  // Whether players who look for a seat can't get one here any more.
  bool IsFull() const { return IsClosed() || rules_->IsFull(); }
  bool TakesSpectators() const { return rules_->TakesSpectators(); }
  // Whether the room still has a place for this player, whom a member has invited.
  bool Awaits(const std::string& player) const;
  // Whether anybody may enter the room or watch its game.
  bool IsPublic() const { return isVisible_ && password_.empty(); }
  // Describes the room as it appears in lists for this player.
  net::RoomInfo Summary(const std::string& player) const;
  net::RoomSnapshot Snapshot() const;

  // --- Coming and going ---
  // Seats the player who has made the room, and tells them of it.
  void Open(const std::string& creator);
  // Lets computer-run players play here, in a room that no player has made.
  void Settle(std::vector<models::RoomOnlinePlayer> people, const std::shared_ptr<const residents::Phrases>& phrases);
  // Lets a player in and tells everybody. Players who still have a seat always get in. For others, throws RoomRefusal
  // when the rules say no, or when the room is closed, full or wants another password.
  void Join(const std::string& player, const std::string& password);
  // Tells the game's rules that a member has invited a friend (`isAwaited`), or that the friend has answered. Without a
  // friend's name, the invitation is for everybody who reads the chat.
  void Await(const std::string& host, const std::string& friendId, bool isAwaited);
  // Invites a computer-run player for a member. False when the computer-run player can't come; they play with people in
  // one room at a time.
  bool CallOver(const std::string& host, const models::RoomOnlinePlayer& resident);
  // Whether an invited computer-run player has come or is on their way, and still plays with somebody here.
  bool HasCalled(const std::string& resident) const { return rules_->HasCalled(resident); }
  // Removes what a player has said in the room; called when their account is deleted.
  void Forget(const std::string& player);
  // Removes a player from their seat, or only lets them leave it for a while. Players who have already gone to another
  // room must not get a message: it names no room, and would throw them out of the new one.
  void Leave(const std::string& player, bool becomesInactive, bool isTold = true);
  // Notes that a player's connection is lost.
  void Drop(const std::string& player);
  // Notes that a player's connection is back. Returns the room as it is at this moment; the player is told everything
  // that follows, including their own return. Returns nothing when the player has no seat any more.
  std::optional<net::RoomSnapshot> Return(const std::string& player);

  // --- Properties, written by a member or by the rules (under the room's id) ---
  // Writes properties of the room for a member or the rules. Throws RoomRefusal for a member who tries to change a
  // property that the rules have written.
  void SetProperties(const std::string& author, const Properties& changes, bool notifies = true);
  void RemoveProperties(const std::string& author, const std::vector<std::string>& keys, bool notifies = true);
  // Forbids members to write properties of the room; from now on only the rules of the game do.
  void CloseProperties() { areAllRuled_ = true; }
  void SetPlayerProperties(const std::string& author, const std::string& player, const Properties& changes,
                           bool notifies = true);
  void RemovePlayerProperties(const std::string& player, const std::vector<std::string>& keys, bool notifies = true);

  // Tells the voice server what the rules say about the voice channels. This happens by itself whenever the rules write
  // records.
  void TellVoices();

  // --- What members send ---
  // Changes the settings. Only the rules may do that; in rooms without a game the master may. A change that changes
  // nothing is dropped.
  void ChangeSetting(const std::string& player, const net::RoomDataRequestPacket& request);
  void Call(const std::string& player, const net::RpcRequestPacket& request);
  void SendData(const std::string& player, const net::RoomSendDataRequestPacket& request, net::SendType sendType);

  // Does everything whose time has come, for the game, for absent players and for the room itself. Returns false when
  // the room is over. Called regularly.
  bool Tick();
  bool HasResidents() const { return rules_->Residents() > 0; }
  bool OwesResult() const { return rules_->OwesResult(); }
  // The memory that the room's properties take, in bytes.
  std::size_t Size() const;
  // The time since which nobody plays here; nothing while somebody does.
  std::optional<Clock::time_point> DesertedSince() const;
  // Whether the room has been deserted for so long that it only waits for a player who has paid for it, or who has yet
  // to be told how their game ended.
  bool IsGivenUp() const;

 private:
  struct Seat {
    net::PlayerInfo info;
    std::optional<Clock::time_point> absentSince;
    // Whether the player has left on purpose, so that a new connection alone doesn't bring them back.
    bool hasLeft = false;
  };

  Seat& Take(const std::string& player);
  // Prepares the room for the friends with whom a newcomer has just played: they need no password, and a place waits
  // for those who still look at the last result.
  void AwaitCompanions(const std::string& player);
  // Makes the player who has been in the room longest its master.
  void ReplaceMaster();
  void TellState(const std::string& player, const Seat& seat);
  void TellSetting(net::RoomDataResponsePacket event, const std::string& author);
  net::PlayerInfo InfoOf(const Seat& seat) const;
  void Fill(auto& packet) const;  // fills in the data that room lists and full descriptions of a room have in common

  // Sends a packet to all connected members of the room, except for one.
  template <net::PacketType Packet>
  void Tell(Action action, const Packet& packet, const std::string& except = {}) {
    Tell(action, net::Encode(packet), [&](const std::string& player) { return player != except; });
  }
  void Tell(Action action, const net::Bytes& payload, const std::function<bool(const std::string& player)>& isMeant,
            net::SendType sendType = net::SendType::Reliable);

  // Whether the room takes no newcomers, whatever the rules of its game say.
  bool IsClosed() const { return !isOpen_ || (option_.maxPlayer > 0 && PlayerCount() >= option_.maxPlayer); }
  // Whether the room lets a player in who has sent this password.
  bool Admits(const std::string& player, const std::string& password);
  void RequireOwn(const std::string& author, const std::string& property) const;
  static void Merge(Properties& properties, const Properties& changes, bool byRules = false);
  // Calls a function of the game's rules. If it throws, the error is logged and harms nobody else.
  void Play(const std::function<void(Rules&)>& step);

  Audience& audience_;
  const House& house_;
  const std::string id_;
  const std::string type_;
  net::RoomOption option_;
  std::string password_;
  WrongPasswords wrongPasswords_;
  std::set<std::string> known_;  // players who have had a seat, or were invited by a member, and need no password
  std::string master_;
  bool isOpen_ = true;
  bool isVisible_ = true;
  int lastJoinOrder_ = 0;
  std::map<std::string, Seat> seats_;
  Properties properties_;
  std::set<std::string> ruledProperties_;
  bool areAllRuled_ = false;
  Properties shownRecords_;  // records for the room lists, in place of those that only members may see
  Clock::time_point desertedSince_ = Clock::now();
  std::unique_ptr<Rules> rules_;
  std::map<std::string, VoiceRights> voices_;  // the rights in each voice channel that the voice server was last told
};

}  // namespace veloria::server
