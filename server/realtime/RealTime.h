#pragma once

#include <chrono>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "models/backend/Replies.h"
#include "models/room/Players.h"
#include "server/chat/ResidentListeners.h"
#include "server/core/Addresses.h"
#include "server/core/Connected.h"
#include "server/core/Core.h"
#include "server/core/PageLinks.h"
#include "server/http/Message.h"

namespace veloria::net {
struct Certificate;
struct ChannelMessage;
struct PrivateMessage;
struct RoomInfo;
}  // namespace veloria::net

namespace veloria::server {

struct PresentTable;
struct RoomLink;
struct RunningTable;
struct SeatInRoom;
struct VoiceRights;

// How many connections each of the real-time servers may keep: as many as the system allows this process, without those
// that are needed for HTTP requests and files.
std::size_t MostSessions();

// The servers to which players stay connected: rooms, chat and voices, each on its own port and thread.
class RealTime : public Connected {
 public:
  // Starts the server for rooms on this port, and those for chat and voice on the next two; with port 0 each takes a
  // free one. The game's start-up settings choose the network protocol, except for voice, which always uses ENet. With
  // a certificate, other machines have to encrypt what they send.
  RealTime(Core& core, const std::string& address, int port, const net::Certificate& own);
  ~RealTime() override;

  // The servers of these services, which must have started.
  static RealTime& Of(const Core& core) { return static_cast<RealTime&>(*core.connected); }

  void AddTo(Addresses& addresses, const std::string& host) const;
  // Lets web pages reach these servers, also by the ports that other machines know.
  void AddTo(PageLinks& links, int networkPort) const;

  // Also lets other machines in, at this port and the next two, until `Close`. Throws Error if one is taken.
  void Open(int port, const net::Certificate& own);
  void Close();

  // The address at which programs on this machine reach the voice server.
  std::string VoiceAddress() const;
  // Answers the game's request for the address of a server, such as "v1/chat/get?protocol=1".
  HttpResponse AddressFor(const std::string& path) const;
  // Answers with a new key for the voices of the player to whom this token belongs.
  HttpResponse NewVoiceKey(const std::string& token);

  // Finds the room with this id, if the player has a seat in it.
  std::optional<net::RoomInfo> FindRoom(const std::string& id, const std::string& player);
  // Finds the room in which a player has a seat; nothing when that takes too long.
  std::optional<SeatInRoom> SeatOf(const std::string& player);
  // Finds the tables at which these players are now; those who sit nowhere are left out.
  std::map<std::string, PresentTable> TablesOf(const std::vector<std::string>& players);
  std::vector<std::string> ClosedTo(const std::string& player, const std::vector<std::string>& rooms) override;
  // The players who have a seat in a room, except for residents. Empty when it takes too long to find out.
  std::vector<std::string> Seated();
  // Whether no player, except for residents, has a seat in any room, and nobody waits for the end of a game. Seats that
  // are kept for absent players count as well. False when it takes too long to find out.
  bool AreRoomsEmpty();
  // Ends all game rooms, and returns the players who may have paid an entry fee for a game in them.
  std::vector<std::string> EndRooms();
  // Lists the tables whose games can be watched now. `map` limits the list to one map; without it, all are listed.
  std::vector<net::RoomInfo> RoomsToWatch(const std::string& map = {});
  // Counts how many people play each game. People in talk rooms count as players, too.
  models::CounterResponse Count();
  // Notes that a player has invited a friend to their table (`isOpen`), or that the friend has answered. Without a
  // friend's name, the invitation is for everybody who reads the chat.
  void NoteInvitation(const std::string& host, const std::string& friendId, bool isOpen);
  // The code of the link by which friends come to this player's room. Empty when the player has no seat, or when it
  // takes too long to find out.
  std::string LinkTo(const std::string& host, const std::string& invitation);
  // Finds where a link leads, for a player who comes by it now. The first nothing means that it takes too long, the
  // second one that the link leads nowhere any more.
  std::optional<std::optional<RoomLink>> FindLink(const std::string& code);
  // Notes that a player comes by this link. Tells whether all seats are taken, and the game has yet to begin.
  bool FollowLink(const std::string& code, const std::string& player);
  // Notes that somebody has opened the link whose code begins so, but that their game still loads.
  void ExpectGuest(const std::string& beginning, const std::string& address);
  // Notes that a player has come to the lobby, where they look for a game.
  void EnterLobby(const std::string& player);
  // Called when one of these players has blocked the other, so that no table brings them together any more.
  void Separate(const std::string& player, const std::string& other);
  // Lets residents play at these tables, where one game follows the other without end.
  void KeepRunning(std::vector<RunningTable> tables, std::vector<models::RoomOnlinePlayer> residents);
  // Tells the chat who the residents are: they count as online all day, and hear what happens in the chat.
  void SetResidents(std::vector<std::string> players, ResidentListeners inChat);
  void Forget(const std::string& player) override;
  void SignOut(const std::string& player) override;
  // Writes a message to a chat channel, dated back by some time, or a private message in a player's name. This happens
  // a moment later, on the chat's thread.
  void Publish(const std::string& player, const net::ChannelMessage& message, std::chrono::minutes ago = {});
  void Publish(const std::string& player, const net::PrivateMessage& message);
  // Takes away all that a player has written for everybody. This happens a moment later, on the chat's thread.
  void EraseWords(const std::string& player);
  void Exclude(const std::string& player, const std::string& channel) override;

  // Sets who may be in a voice channel from now on; a channel without members is closed.
  void SetVoiceRights(const std::string& channel, const VoiceRights& rights);
  // Takes a player out of their voice channel.
  void MuteVoice(const std::string& player);

 private:
  struct Servers;
  const int protocol_;
  Core& core_;
  std::unique_ptr<Servers> servers_;
};

}  // namespace veloria::server
