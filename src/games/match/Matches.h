#pragma once

#include "games/match/MatchFinder.h"
#include "games/online/entry/Online.h"

namespace veloria::matches {

// The part of online play that uses the match server. It is created when the player opens a lobby with maps of that
// server. If the server can't be reached, only those maps are closed.
class Matches {
 public:
  explicit Matches(Online& online);
  ~Matches() { online_.games.matches = nullptr; }

  MatchRoom& Room() { return room_; }
  // Connects to the match server when the player comes into the lobby, and repeats this until the server accepts the
  // player.
  void VelorNetConnect();
  // Disconnects from the match server, because the player has left the lobby and is in no room.
  void Disconnect();
  // Whether the match server may still accept the player's login within a moment. A player who has chosen one of this
  // server's maps should wait that long.
  bool IsAwaited() const { return !server_.IsLogin() && patience_ > 0; }
  // Called once a frame. Updates the connection to the match server, and the room in which the player is.
  void Step();
  void OnPause(bool isPaused) { isPaused ? server_.Pause() : server_.Resume(); }

 private:
  void TellLobby();
  // Asks the match server how many people play on each of its maps, one map after the other.
  void GetOnlinePlayersInMaps(float seconds);

  Online& online_;
  VelorServer server_;
  MatchRoom room_;
  MatchFinder finder_;
  bool isConnecting_ = false;
  // For how many more seconds a player who has chosen a map waits for the login to the match server.
  float patience_ = 0;
  std::size_t nextMap_ = 0;
  float untilCount_ = 0;
};

}  // namespace veloria::matches
