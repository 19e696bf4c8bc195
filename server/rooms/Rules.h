#pragma once

#include <map>
#include <memory>
#include <string>

#include "base/Clock.h"
#include "models/room/Players.h"
#include "net/codec/Value.h"
#include "server/VoiceRights.h"

namespace veloria::server {

class Room;
struct House;
namespace residents {
class Phrases;
}

// So long a table waits for an invited friend before others take his place.
constexpr std::chrono::seconds invitationStands{25};

// The logic of one game in one room, on the thread of the rooms' server. It hears what the players do, and answers
// through the room: by writing properties, which all members get.
class Rules {
 public:
  Rules(Room& room, const House& house) : room_(room), house_(house) {}
  virtual ~Rules() = default;
  Rules(const Rules&) = delete;

  // Takes what the creator has brought. Throws RoomRefusal when that can't be read, and there will be no room.
  virtual void Read(const std::map<std::string, std::string>& brought) {}
  // Before anybody is in the room. Properties that clients read as soon as they come in have to be written here.
  virtual void OnCreated() {}
  // Somebody without a seat wants to come in. Throws RoomRefusal when the game has no place for him; true lets him in
  // at once, false asks for a free seat and the password.
  virtual bool Invites(const std::string& player) { return false; }
  // Whether the game waits for this player, whom somebody here has invited.
  virtual bool KeepsPlaceFor(const std::string& player) const { return false; }
  // Whether the game waits for one more player.
  virtual bool HasPlace() const { return false; }
  // Whether nobody who looks for a seat can have one any more.
  virtual bool IsFull() const { return false; }
  // Whether its game runs and may be watched.
  virtual bool TakesSpectators() const { return false; }
  virtual void OnJoined(const std::string& player) {}
  // Somebody here has invited a friend, or, without a name, whoever reads the chat; or the friend has answered.
  virtual void OnInvited(const std::string& host, const std::string& friendId, bool isAwaited) {}
  // Somebody here calls a resident, who plays nowhere else with people. False when she can't come.
  virtual bool CallOver(const std::string& host, const models::RoomOnlinePlayer& resident) { return false; }
  // Whether she has come, or is on her way, and still plays with somebody here.
  virtual bool HasCalled(const std::string& resident) const { return false; }
  // The player's link is lost or he went away for a while; the seat is kept for him.
  virtual void OnInactive(const std::string& player) {}
  virtual void OnReturned(const std::string& player) {}
  // Whether a player who is away keeps his seat, however long that takes.
  virtual bool HoldsSeat(const std::string& player) const { return false; }
  // How long he keeps it at least, whatever the room's creator wants.
  virtual std::chrono::seconds LeastAbsence() const { return {}; }
  // Who has paid for the room's time, until that is over; empty where nobody has. His seat is kept, and the room waits
  // for him though all have gone.
  virtual std::string Owner() const { return {}; }
  // The seat is given up, by the player or because he was away for too long.
  virtual void OnLeft(const std::string& player) {}
  // An account is gone, and with it whatever its player has said, wherever he is.
  virtual void OnDeleted(const std::string& player) {}
  // A player's move. The arguments are as the client sent them: check everything, throw Error over what makes no sense.
  virtual void OnRpc(const std::string& player, const std::string& function, const net::Value::List& arguments) {}
  // Whether another member gets what a member's game sends his.
  virtual bool PassesOn(const std::string& player, const std::string& receiver, std::string_view data) const {
    return true;
  }
  // People who live here sit down, and the computer plays for them from the first move to the last. Where people talk,
  // these are their words.
  virtual void Settle(std::vector<models::RoomOnlinePlayer> people,
                      const std::shared_ptr<const residents::Phrases>& phrases) {}
  // How many of them play now.
  virtual int Residents() const { return 0; }
  // Whether its game is awaited by others than its people, and goes on though all of them have left.
  virtual bool OwesResult() const { return false; }
  // What lists show in place of these changed records: some is only for those inside.
  virtual std::map<std::string, std::string> ShowOutside(const std::map<std::string, std::string>& changes) const {
    return {};
  }
  // Who may talk to whom now, by voice channel.
  virtual std::map<std::string, VoiceRights> Voices() const { return {}; }
  // Ten times a second, for everything that has its time.
  virtual void OnTick() {}

 protected:
  Room& room_;
  const House& house_;
};

// Who makes the rules for the rooms of a class. There are no rooms of classes that aren't in here.
using RulesMaker = std::unique_ptr<Rules> (*)(Room& room, const House& house);
std::map<std::string, RulesMaker>& RoomClasses();

template <typename Game>
std::unique_ptr<Rules> MakeRules(Room& room, const House& house) {
  return std::make_unique<Game>(room, house);
}

}  // namespace veloria::server
