#pragma once

#include <functional>
#include <optional>
#include <string>
#include <variant>

#include "engine/ui/Event.h"
#include "games/maps/CustomTable.h"
#include "models/backend/Replies.h"
#include "services/settings/Challenge.h"

namespace veloria {

// Tells whether clans compete in a season now, and which game they play.
struct ClanWarSeason {
  bool isActive = false;
  MapType game = MapType::None;
};

// The settings of a new room that a player makes. Without a password anybody may enter.
struct OwnRoom {
  std::string name;
  std::string password;
  CustomTable table = {};  // the rules and the fee of the new table, if the player has chosen them
};

// The next room of another player, in whose last room this player was a guest.
struct HostsRoom {
  std::string hostId;
  std::string hostName;
  std::string password;  // that of the last room; most hosts keep it
  int fee = 0;
};

// The next room of friends who play on together: whoever comes first makes it, and the others find it.
struct CompanysRoom {};

// What comes after a game in a room that a player has made: its maker is offered to make it again, and the guests wait
// for that. After other games it is nothing, unless friends go on together.
using NextRoom = std::variant<std::monostate, OwnRoom, HostsRoom, CompanysRoom>;

// The functions of online play that other parts of the game use.
class OnlinePlay {
 public:
  // Connects the player to the online servers, when they tap the button for online games in the menu. If they are let
  // in, raises `OnlineDoor::opened` and then calls `goOn`.
  virtual void ConnectToLobby(std::function<void()> goOn) = 0;
  // Connects to the server for the kind of game that the player opens in the lobby. `onReady` is called when the
  // connection is ready.
  virtual void OpenCategory(const std::string& serverId, std::function<void()> onReady) = 0;
  // Brings the player from the lobby into a game on this map: takes the fee, finds a table, and starts the game.
  // Doesn't ask the player to confirm, because the lobby has already done that.
  virtual void OpenMap(const OnlineGameModeInfo& map) = 0;
  // Brings the player to a table of a private game map, which isn't shown in the lobby. A player who stops waiting
  // there returns to the main menu.
  virtual void OpenPrivateMap(const OnlineGameModeInfo& map, const std::string& serverId) = 0;
  virtual void MakeRoom(const OnlineGameModeInfo& map, const std::string& serverId, const OwnRoom& room) = 0;
  // Begins another game, on the map on which the player has just played, or on the one that they have chosen for the
  // whole company.
  virtual void PlayAgain(const OnlineGameModeInfo& map, const std::string& serverId, const NextRoom& next) = 0;

 protected:
  ~OnlinePlay() = default;
};

// The functions of the lobby that other parts of the game use.
class Lobby {
 public:
  // Shows the rules of the talk rooms, unless the player has accepted them before. Then calls `onDone`.
  virtual void AcceptTalkRules(std::function<void()> onDone) = 0;
  // Opens a kind of game from the menu, as if the player had tapped its tile in the lobby.
  virtual void OpenGame(MapType game) = 0;
  // Shows the maps of a game, beginning with this one. The player must already be connected to the game's server.
  virtual void ShowMap(const OnlineGameModeInfo& map) = 0;
  // Begins a game on this map directly from the menu, if the player may enter the map.
  virtual void StartMap(const OnlineGameModeInfo& map) = 0;

 protected:
  ~Lobby() = default;
};

// Connects the online lobby, which shows the maps, with online play, which leads to their tables. Neither of them knows
// the other's classes.
struct OnlineDoor {
  static inline OnlinePlay* play = nullptr;
  static inline Lobby* lobby = nullptr;

  // --- These members are set by online play and shown by the lobby ---
  static inline Event<> opened;                    // raised when the servers have let the player in, to show the lobby
  static inline models::CounterResponse counters;  // how many people play in each game and on each map
  static inline Event<> counted;
  // Raised with the time that the server takes to answer, in milliseconds, or -1 without a connection.
  static inline Event<int> pinged;
  static inline Challenge categories;  // tells which games the server has opened or closed at the moment
  static inline Event<> categoriesTuned;
  static inline bool isTest = false;       // whether the game connects to the test server; only for developers
  static inline bool needsUpdate = false;  // whether the player must update the game before they can play online
  // Whether the player is logged in to the match server. If not, the lobby covers the cards of the maps that are played
  // there.
  static inline bool hasMatches = false;
  static inline Event<> matchesTold;
  static inline std::map<std::string, int> matchCounts;  // how many people play on each game map of the match server
  // A player who leaves a running game can't enter the same game map again for some time. This list tells when each of
  // these maps opens again, on the clock of Time::SinceStart.
  static inline std::map<std::string, double> coolsUntil;
  static inline ClanWarSeason season;
  static inline Event<> seasonTold;
};

}  // namespace veloria
