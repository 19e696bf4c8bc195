#pragma once

#include <map>
#include <memory>
#include <string>

#include "base/Clock.h"
#include "models/room/Players.h"
#include "net/codec/Value.h"
#include "server/core/VoiceRights.h"

namespace veloria::server {

class Keeper;
class Room;
struct RoomServices;
namespace talk {
class Phrases;
}

// How long a table keeps a seat for an invited friend, before others may take it.
constexpr std::chrono::seconds invitationStands{25};
// The same for a friend who gets a link: they read the message elsewhere, and may open the game for the first time.
constexpr std::chrono::minutes linkStands{5};
// How many friends of those who play may watch them when strangers take all other places.
constexpr int placesForFriends = 20;

// The logic of one game in one room, on the thread of the rooms' server. It is told what the players do, and answers
// through the room: by writing properties, which all members get.
class Rules {
 public:
  Rules(Room& room, const RoomServices& services) : room_(room), services_(services) {}
  virtual ~Rules() = default;
  Rules(const Rules&) = delete;

  // Reads the settings that the room's creator has sent. Throws RoomRefusal when they can't be read; then there will be
  // no room.
  virtual void Read(const std::map<std::string, std::string>& brought) {}
  // Called when the room is made, before anybody is in it. Properties that clients read as soon as they come in have to
  // be written here.
  virtual void OnCreated() {}
  // Called when somebody without a seat wants to come in. Throws RoomRefusal when the game has no place for them; true
  // lets them in at once, false only if there is a free seat and the password is right.
  virtual bool CheckEntry(const std::string& player) { return false; }
  // Whether the game waits for this player, whom a member of the room has invited.
  virtual bool KeepsPlaceFor(const std::string& player) const { return false; }
  // For how many more players the game waits.
  virtual std::size_t Places() const { return 0; }
  // Whether a player who looks for a seat can't get one here now. A game that finds a room and is then refused searches
  // again, so it must not find the same room for ever.
  virtual bool IsFullFor(const std::string& player) const { return false; }
  // Whether this player has a place in the running game, to which they may come back at any time.
  virtual bool IsPlaying(const std::string& player) const { return false; }
  // The view that a member has of the room's records. Members with the same view read the same; `outside` is the view
  // of the lists that players outside the room see.
  static constexpr int outside = -1;
  virtual int ViewOf(const std::string& player) const { return 0; }
  // Returns those of the changed records that look different in this view, as they look there.
  virtual std::map<std::string, std::string> ForView(int view,
                                                     const std::map<std::string, std::string>& changes) const {
    return {};
  }
  // Whether the room's game has begun, so that whoever comes now can only watch.
  virtual bool HasBegun() const { return false; }
  // Whether friends of those who play can still take a computer player's seat, though the game has begun.
  virtual bool HasSeatsForFriends() const { return false; }
  // Whether the game is shown to everybody who wants to watch one.
  virtual bool TakesSpectators() const { return false; }
  virtual void OnJoined(const std::string& player) {}
  // Called when a player in the room has invited a friend (`isOpen` is true), or when the friend has answered
  // (false). If `friendId` is empty, the invitation is for everybody who reads the chat.
  virtual void OnInvited(const std::string& host, const std::string& friendId, bool isOpen) {}
  // Called when a player comes by the link that a member has sent; without a name, somebody whose game still loads.
  // Unless they are new, rooms of this member have awaited them before, and in vain.
  virtual void OnLinkFollowed(const std::string& host, const std::string& player, bool isNew) {}
  // Called when a member invites a resident, who plays with people in one room at a time and isn't free while they do
  // so elsewhere. Returns false when they can't come.
  virtual bool InviteResident(const std::string& host, const models::RoomOnlinePlayer& resident, bool isFree) {
    return false;
  }
  // Whether this resident plays with people here, or is on their way to them.
  virtual bool HasCompany(const std::string& resident) const { return false; }
  // Called when a player's connection is lost or they go away for a while; their seat is kept.
  virtual void OnInactive(const std::string& player) {}
  virtual void OnReturned(const std::string& player) {}
  // Whether a player who is away keeps their seat, however long they stay away.
  virtual bool HoldsSeat(const std::string& player) const { return false; }
  // How long players who are away keep their seat at least, whatever the room's creator wants.
  virtual std::chrono::seconds LeastAbsence() const { return {}; }
  // The player who has paid for the room's time, until that is over; empty when nobody has. Their seat is kept, and the
  // room waits for them even if everybody has left.
  virtual std::string Owner() const { return {}; }
  // Called when a player has given up their seat, or was away for too long.
  virtual void OnLeft(const std::string& player) {}
  // Called when a player's account was deleted, even if the player isn't in this room. Everything that they have said
  // here must be removed.
  virtual void OnDeleted(const std::string& player) {}
  // Makes a player's move. The arguments are as the client has sent them: check everything, and throw Error for moves
  // that make no sense.
  virtual void OnRpc(const std::string& player, const std::string& function, const net::Value::List& arguments) {}
  // Whether a message from one member's game may go to another member.
  virtual bool PassesOn(const std::string& player, const std::string& receiver, std::string_view data) const {
    return true;
  }
  // Seats residents. In talk rooms, `phrases` are what they say.
  virtual void SeatResidents(std::vector<models::RoomOnlinePlayer> people,
                             const std::shared_ptr<const talk::Phrases>& phrases) {}
  // How many residents play in the room now.
  virtual int Residents() const { return 0; }
  // Whether the room is of no use any more once nobody has a seat in it.
  virtual bool NeedsPlayers() const { return false; }
  // Whether people outside the room wait for the end of its game, so that it goes on even if everybody has left.
  virtual bool OwesResult() const { return false; }
  // Returns the records that this reader of a list sees in their own language. Empty when they are the same for all.
  virtual std::map<std::string, std::string> ShowTo(const std::string& reader) const { return {}; }
  // The voice channels of the room, with those who may speak and listen there now.
  virtual std::map<std::string, VoiceRights> Voices() const { return {}; }
  // Called ten times a second, for everything that depends on time.
  virtual void OnTick() {}

  // --- When the services have died ---
  // Writes everything of the game that outlives the services, or reads it back (`games/Kept.cpp`).
  virtual void Keep(Keeper& keeper) {}
  // Whether the room goes on at all after the services have died.
  virtual bool OutlivesServices() const { return true; }
  // Called when the game goes on, as soon as its players are back, or have been awaited for long enough.
  virtual void OnResumed() {}

 protected:
  Room& room_;
  const RoomServices& services_;
};

// Makes the rules for the rooms of a class. Rooms of other classes can't be made.
using RulesMaker = std::unique_ptr<Rules> (*)(Room& room, const RoomServices& services);
std::map<std::string, RulesMaker>& RoomClasses();

template <typename Game>
std::unique_ptr<Rules> MakeRules(Room& room, const RoomServices& services) {
  return std::make_unique<Game>(room, services);
}

}  // namespace veloria::server
