#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "base/Clock.h"
#include "net/packets/InRoom.h"
#include "server/core/Audience.h"
#include "server/rooms/Newcomers.h"
#include "server/rooms/Passwords.h"
#include "server/rooms/RoomServices.h"
#include "server/rooms/Rules.h"

namespace veloria::server {

// Thrown when the server refuses a client's request; the client gets this code and message.
struct RoomRefusal : Error, net::RevavIzodaroErrorCodes {
  RoomRefusal(Code code, const std::string& text) : Error(text), code(code) {}
  const Code code;
};

// One game room on the server: its seats, settings and properties, and the rules of its game. All players in the room
// are told of every change. The message names the player who has made the change, or has the room's id if the game's
// rules have made it.
class Room {
 public:
  // How long a game waits for its players after the services have died, before the computer plays for them.
  static constexpr std::chrono::seconds longestStandstill{20};

  using Action = Audience::Action;

  // Throws RoomRefusal when `type` isn't a known class of rooms.
  Room(Audience& audience, const RoomServices& services, std::string id, std::string type, net::RoomOption option);

  // Brings a room back that services have kept which have died since. Throws Error if it can't be read.
  Room(Audience& audience, const RoomServices& services, std::string id, std::string type, Keeper& kept);

  ~Room();

  // Writes everything of the room that outlives the services, or reads it back (`games/Kept.cpp`).
  void Keep(Keeper& keeper);
  // Whether the room goes on if the services die: somebody is in it, or waits for it.
  bool OutlivesServices() const;
  // Whether anything in the room has changed since the last call of this function.
  bool TakeChange() { return std::exchange(isChanged_, false); }
  void NoteChange() { isChanged_ = true; }
  // Keeps the room as it is now. The result is ready when that is safe, so that people can hear of it.
  std::future<void> KeepNow();

  const std::string& Id() const { return id_; }
  const std::string& Type() const { return type_; }
  const Properties& GetProperties() const { return properties_; }
  // The map; empty when the room has none.
  std::string Map() const;
  int PlayerCount() const { return static_cast<int>(seats_.size()) + rules_->Residents(); }
  std::vector<std::string> Seated() const;
  // Those who may have paid for the room: everybody who has a seat, and whoever has opened it, even if they have left.
  std::vector<std::string> Payers() const;
  bool HasSeat(const std::string& player) const { return seats_.contains(player); }
  // Whether a player sits here now, and isn't away from their seat.
  bool IsPresent(const std::string& player) const {
    const auto seat = seats_.find(player);
    return seat != seats_.end() && !seat->second.absentSince;
  }
  // The player who has paid to open this room, and for whom it is kept open; empty when nobody has paid.
  std::string Owner() const { return rules_->Owner(); }
  bool IsOwnedBy(const std::string& player) const { return Owner() == player; }
  // Whether a player who was away when the game ended may still come back to see its result.
  bool HasResultFor(const std::string& player) const { return rules_->HoldsSeat(player); }
  // Whether a search for rooms of this class with these properties finds this room. If `isRequired` is set, the room
  // must have all these properties. Otherwise some may be missing, but the others must have the same values.
  bool IsFoundBy(const std::string& type, const net::TextMap& properties, bool isRequired) const;
  // For how many more players the game waits.
  std::size_t Places() const { return rules_->Places(); }
  // Whether the game keeps a place for this player, whom somebody in the room has invited.
  bool KeepsPlaceFor(const std::string& player) const { return !IsClosed() && rules_->KeepsPlaceFor(player); }
  // Whether a player who looks for a seat can't get one here now.
  bool IsFullFor(const std::string& player) const {
    return IsClosed() || rules_->IsFullFor(player) || !TakesNow(player);
  }
  bool TakesSpectators() const { return rules_->TakesSpectators(); }
  // Whether the room's game has begun, so that whoever comes now can only watch.
  bool HasBegun() const { return rules_->HasBegun(); }
  // Whether friends of those who play can still take a computer player's seat, though the game has begun.
  bool HasSeatsForFriends() const { return rules_->HasSeatsForFriends(); }
  bool IsFriendOfPlayers(const std::string& player) const;
  // Whether the room still has a place for this player, whom a member has invited.
  bool Awaits(const std::string& player) const;
  // Whether all seats are taken but the game has yet to begin, so that this player can neither play nor watch.
  bool IsFullBeforeGame(const std::string& player) const {
    return rules_->NeedsPlayers() && !HasSeat(player) && !Awaits(player);
  }
  // Whether friends may follow this member into the room: it has no password, or it is the member's own.
  bool LetsInFriendsOf(const std::string& member) const { return password_.empty() || master_ == member; }
  // Whether anybody may enter the room or watch its game, without a password.
  bool IsPublic() const { return isVisible_ && password_.empty(); }
  // Describes the room as it appears in lists for this player.
  net::RoomInfo Summary(const std::string& player) const;
  // Describes the room with all its records, as this member may read them.
  net::RoomSnapshot Snapshot(const std::string& player) const;

  // --- Coming and going ---
  // Gives the first seat to the player who has created the room, and tells them that the room is ready.
  void Open(const std::string& creator);
  // Lets residents play here, in a room that no player has made.
  void SeatResidents(std::vector<models::RoomOnlinePlayer> people, const std::shared_ptr<const talk::Phrases>& phrases);
  // Lets a player in and tells everybody. Players who still have a seat always get in. For others, throws RoomRefusal
  // when the rules say no, or when the room is closed, full or wants another password.
  void Join(const std::string& player, const std::string& password);
  // Tells the game's rules that a player in the room has invited a friend (`isOpen` is true), or that the friend has
  // answered (false). If `friendId` is empty, the invitation is for everybody who reads the chat.
  void NoteInvitation(const std::string& host, const std::string& friendId, bool isOpen);
  // Notes that a player comes by the link that a member has sent; without a name, somebody whose game still loads.
  // Unless they are new, rooms of this member have awaited them before, and in vain.
  void NoteLinkFollowed(const std::string& host, const std::string& player, bool isNew = true);
  // Invites a resident for a member. False when they can't come, for example since they play with people in another
  // room (`isFree` is false).
  bool InviteResident(const std::string& host, const models::RoomOnlinePlayer& resident, bool isFree);
  // Whether this resident plays with people here, or is on their way to them.
  bool HasCompany(const std::string& resident) const { return rules_->HasCompany(resident); }
  // Removes what a player has said in the room; called when their account is deleted.
  void Forget(const std::string& player);
  // Who hears that a player leaves. Players who have already gone to another room must not hear it: the message doesn't
  // name a room, so it would throw them out of the new one.
  enum class Notice { All, Others };
  // Removes a player from their seat, or only lets them leave it for a while.
  void Leave(const std::string& player, bool becomesInactive, Notice notice = Notice::All);
  // Notes that a player's connection is lost.
  void OnLinkLost(const std::string& player);
  // Notes that a player's connection is back. Returns the room as it is at this moment; the player is told everything
  // that follows, including their own return. Returns nothing when the player has no seat any more, or has left the
  // room on purpose.
  std::optional<net::RoomSnapshot> Return(const std::string& player);

  // --- Properties, written by a member or by the rules (under the room's id) ---
  // Changes properties of the room. `author` is the player who does so, or the room's id if the game's rules do. Throws
  // RoomRefusal if a player tries to change a property that the rules have written.
  void SetProperties(const std::string& author, const Properties& changes, bool notifies = true);
  void RemoveProperties(const std::string& author, const std::vector<std::string>& keys, bool notifies = true);
  // From now on players can't change the room's properties any more; only the rules of the game can.
  void CloseProperties() { areAllRuled_ = true; }
  void SetPlayerProperties(const std::string& author, const std::string& player, const Properties& changes,
                           bool notifies = true);
  void RemovePlayerProperties(const std::string& player, const std::vector<std::string>& keys, bool notifies = true);

  // Tells the voice server who may speak and listen in the room's voice channels. This also happens by itself whenever
  // the game's rules change the room's records.
  void TellVoices();

  // --- What members send ---
  // Changes a setting of the room, such as its password. Only the game's rules may do that, or the room's master if no
  // game is played there. If the setting already has the new value, nobody is told.
  void ChangeSetting(const std::string& player, const net::RoomDataRequestPacket& request);
  void Call(const std::string& player, const net::RpcRequestPacket& request);
  void SendData(const std::string& player, const net::RoomSendDataRequestPacket& request, net::SendType sendType);

  // Does what is due now: moves the game on, and removes players who were away for too long. Must be called regularly.
  // Returns false when the room can be deleted.
  bool Tick();
  bool HasResidents() const { return rules_->Residents() > 0; }
  bool OwesResult() const { return rules_->OwesResult(); }
  // The memory that the room's properties take, in bytes.
  std::size_t Size() const;
  // The time since which nobody plays here; nothing while somebody does.
  std::optional<Clock::time_point> DesertedSince() const;
  // Whether all players have been away for so long that the room isn't kept any more, unless somebody has paid for it
  // or still has to see the result of its game.
  bool IsGivenUp() const;

 private:
  struct Seat {
    net::PlayerInfo info;
    std::optional<Clock::time_point> absentSince;
    // Whether the player has left the room on purpose. Then they don't return to it by themselves when their connection
    // is back.
    bool hasLeft = false;
    void Keep(Keeper& keeper);
  };

  Seat& AddSeat(const std::string& player);
  std::unique_ptr<Rules> NewRules();
  // Whether the game still stands still, after the services have died.
  bool IsStanding();
  // Makes another player the room's master: the one who has been in the room longest, and if possible is connected.
  void ReplaceMaster();
  void TellState(const std::string& player, const Seat& seat);
  void TellSetting(net::RoomDataResponsePacket event, const std::string& author);
  net::PlayerInfo InfoOf(const Seat& seat) const;
  void Fill(auto& packet) const;  // fills in the data that room lists and full descriptions of a room have in common

  // Sends a packet to all connected members of the room, except for one.
  template <net::PacketType Packet>
  void SendToAll(Action action, const Packet& packet, const std::string& except = {}) {
    SendToAll(action, net::Encode(packet), [&](const std::string& player) { return player != except; });
  }
  void SendToAll(Action action, const net::Bytes& payload,
                 const std::function<bool(const std::string& player)>& isMeant,
                 net::SendType sendType = net::SendType::Reliable);
  // Sends records of the room to all connected members, each as they may read them. `encode` writes the message.
  void SendRecords(Action action, const Properties& records,
                   const std::function<net::Bytes(const Properties& records)>& encode);
  net::RoomSnapshot Describe(Properties records) const;

  // Whether the room itself is closed or full, so that no new player can come in.
  bool IsClosed() const { return !isOpen_ || (option_.maxPlayer > 0 && PlayerCount() >= option_.maxPlayer); }
  // Whether this player needn't wait until fewer newcomers come and go.
  bool TakesNow(const std::string& player) const;
  // Whether this player needs no password. Somebody whom the room's master has blocked does.
  bool Knows(const std::string& player) const;
  // Whether the room lets a player in who has sent this password.
  bool CheckPassword(const std::string& player, const std::string& password);
  void RequireOwn(const std::string& author, const std::string& property) const;
  static void Merge(Properties& properties, const Properties& changes, bool byRules = false);
  // Calls a function of the game's rules. If the function throws, the error is logged, and the room and the server go
  // on.
  void Play(const std::function<void(Rules&)>& step);
  // The same for a step that by itself changes nothing of the room.
  void Do(const std::function<void(Rules&)>& step);

  Audience& audience_;
  const RoomServices& services_;
  const std::string id_;
  const std::string type_;
  net::RoomOption option_;
  std::string password_;
  WrongPasswords wrongPasswords_;
  Newcomers newcomers_;
  // Players who may enter this room without its password: they have had a seat here, a member has invited them, or they
  // have just played with the room's creator.
  std::set<std::string> known_;
  std::string master_;
  bool isOpen_ = true;
  bool isVisible_ = true;
  int lastJoinOrder_ = 0;
  std::map<std::string, Seat> seats_;
  Properties properties_;
  std::set<std::string> ruledProperties_;
  bool areAllRuled_ = false;
  // The versions of the room's records that are shown in lists of rooms. Only the players in the room may see the full
  // records.
  Properties shownRecords_;
  Clock::time_point desertedSince_ = Clock::now();
  std::unique_ptr<Rules> rules_;
  bool isChanged_ = true;
  // Those who were here when the services died, and until when the game stands still for its players among them.
  std::set<std::string> awaited_;
  std::optional<Clock::time_point> awaitedUntil_;
  // Who may speak in each of the room's voice channels, as last sent to the voice server.
  std::map<std::string, VoiceRights> voices_;
};

}  // namespace veloria::server
