#pragma once

#include "matches/MatchFinder.h"
#include "online/entry/Online.h"

namespace veloria::matches {

// The match server's part of online play. There is one as soon as the player comes into a lobby with maps of that
// server; without it those maps are covered, and nothing else is missing.
class Matches {
 public:
  explicit Matches(Online& online);
  ~Matches() { online_.games.matches = nullptr; }

  MatchRoom& Room() { return room_; }
  // Coming into the lobby: goes on by itself until the server lets the player in.
  void VelorNetConnect();
  // The player has gone, and is in no room.
  void Disconnect();
  // Whoever wants to a table of its maps should wait for it a moment.
  bool IsAwaited() const { return !server_.IsLogin() && patience_ > 0; }
  // Once a frame.
  void Step();
  void OnPause(bool isPaused) { isPaused ? server_.Pause() : server_.Resume(); }

 private:
  void TellLobby();
  // Asks how many play on each of the maps, one after the other.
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
