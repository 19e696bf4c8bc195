#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "models/backend/Replies.h"
#include "models/room/Players.h"
#include "server/Addresses.h"
#include "server/Core.h"
#include "server/chat/Neighbours.h"
#include "server/http/Message.h"

namespace veloria::net {
struct ChannelMessage;
struct PrivateMessage;
struct RoomInfo;
}  // namespace veloria::net

namespace veloria::server {

struct RunningTable;
struct SeatInRoom;
struct VoiceRights;

// As many links as the system lets this process open, for each of the servers that keep them; the rest is for requests
// and files.
std::size_t MostSessions();

// The servers to which players stay connected: rooms, chat and voices, each on its own port and thread.
class RealTime {
 public:
  // Rooms take this port, chat and voices the next ones; 0 takes free ones. The start-up table names the transport,
  // but for voices, which always go over ENet.
  RealTime(Core& core, const std::string& address, int port);
  ~RealTime();

  void AddTo(Addresses& addresses, const std::string& host) const;

  // Where people talk, as this machine sees it.
  std::string VoiceAddress() const;
  // Answers the game's question where a service is: "v1/chat/get?protocol=1".
  HttpResponse Balance(const std::string& path) const;

  // The room in which a player has a seat, when it has this id.
  std::optional<net::RoomInfo> FindRoom(const std::string& id, const std::string& player);
  // Nothing when it takes too long to find out.
  std::optional<SeatInRoom> SeatOf(const std::string& player);
  // Those of these rooms that a player who was called there would find gone, full or at play. None when it takes too
  // long to find out.
  std::vector<std::string> ClosedTo(const std::string& player, const std::vector<std::string>& rooms);
  // Nobody has a seat, also none that is kept for him, but for the residents, and no game is awaited by others. False
  // when it takes too long to find out.
  bool AreRoomsEmpty();
  // Ends whatever happens in the rooms, and tells who may have paid for one. Nobody may hold the store meanwhile.
  std::vector<std::string> EndRooms();
  // Tables whose game takes spectators now, of one map or, without a name, of all.
  std::vector<net::RoomInfo> RoomsToWatch(const std::string& map = {});
  // How many play where. Those who only talk count as players too.
  models::CounterResponse Count();
  // A player has invited a friend to his table, or, without a name, whoever reads the chat; or the friend has answered.
  void Await(const std::string& host, const std::string& friendId, bool isAwaited);
  // Lets people who live here play at these tables for ever.
  void KeepRunning(std::vector<RunningTable> tables, std::vector<models::RoomOnlinePlayer> residents);
  // Those who live here are online all day, and hear what happens in the chat.
  void SetResidents(std::vector<std::string> players, Neighbours inChat);
  // Takes out of the rooms what the player of a deleted account has said, soon.
  void Forget(const std::string& player);
  // Ends a player's links, soon. He comes back with a token that still holds.
  void SignOut(const std::string& player);
  // Writes into a chat channel, as if it had been some time ago, or to another player in a player's name, soon.
  void Publish(const std::string& player, const net::ChannelMessage& message, std::chrono::minutes ago = {});
  void Publish(const std::string& player, const net::PrivateMessage& message);
  // Takes a player out of a chat channel in which he has no place any more, soon.
  void Exclude(const std::string& player, const std::string& channel);

  // Who may be in a voice channel from now on; one without members is closed.
  void SetVoiceRights(const std::string& channel, const VoiceRights& rights);
  // Takes a player out of his voice channel.
  void MuteVoice(const std::string& player);

 private:
  struct Servers;
  const int protocol_;
  Core& core_;
  std::string authority_;  // the file of the certificate authority that clients have to trust, where there is one
  std::unique_ptr<Servers> servers_;
};

}  // namespace veloria::server
