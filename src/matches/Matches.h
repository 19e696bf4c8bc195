#pragma once

#include "matches/MatchFinder.h"
#include "online/entry/Online.h"

namespace veloria::matches {

// The match server's part of online play. It exists as soon as the player comes into a lobby with maps of that server;
// without the server those maps are covered, and nothing else is missing.
class Matches {
 public:
  explicit Matches(Online& online);
  ~Matches() { online_.games.matches = nullptr; }

  MatchRoom& Room() { return room_; }
  // Connects when the player comes into the lobby, and tries again until the server lets them in.
  void VelorNetConnect();
  // Disconnects, since the player has left and is in no room.
  void Disconnect();
  // Whether the match server may still let the player in soon, so that players who want one of its maps should wait for
  // it.
  bool IsAwaited() const { return !server_.IsLogin() && patience_ > 0; }
  // Called once a frame.
  void Step();
  void OnPause(bool isPaused) { isPaused ? server_.Pause() : server_.Resume(); }

 private:
  void TellLobby();
  // Asks how many people play on each of the maps, one after the other.
  void GetOnlinePlayersInMaps(float seconds);

  Online& online_;
  VelorServer server_;
  MatchRoom room_;
  MatchFinder finder_;
  bool isConnecting_ = false;
  float patience_ = 0;  // seconds
  std::size_t nextMap_ = 0;
  float untilCount_ = 0;
};

}  // namespace veloria::matches
